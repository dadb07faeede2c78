import { spawn, spawnSync } from 'node:child_process'
import { once } from 'node:events'
import { join } from 'node:path'
import process from 'node:process'
import { chromium } from '@playwright/test'
import { commandOf, findBrowser, installBrowser, root } from '../scripts/setup.mjs'
import { newPhone } from './phone.mjs'

/** Where each project lies, and where its build goes. */
const PROJECTS = {
  app: { folder: '.', build: process.env.APP_DIR ?? 'dist/build/h5' },
  /** Empty pages. */
  plain: { folder: 'bench/plain', build: 'bench/plain/dist/build/h5' },
  /** Single components of the kit on pages of their own. */
  kit: { folder: 'bench/kit', build: 'bench/kit/dist/build/h5' },
}

const PHONE = { viewport: { width: 390, height: 844 }, isMobile: true, hasTouch: true, locale: 'zh-CN' }
const ARGS = ['--disable-background-networking', '--disable-component-update', '--disable-sync', '--no-first-run', '--allow-file-access-from-files', '--disable-web-security']

/** Runs in every frame, and closes the app's launch page at once. Intercepting the page's request instead would slow down all others. */
function skipLaunchPage() {
  if (location.pathname.includes('/advertise/'))
    parent.postMessage({ type: 'launch-page-closed' }, location.origin)
}

function build({ folder }) {
  const { status } = spawnSync(process.execPath, [commandOf('uni'), 'build'], {
    cwd: join(root, folder),
    stdio: ['ignore', 'ignore', 'inherit'],
    env: { ...process.env, VITE_ENV: 'dev' },
  })
  if (status)
    process.exit(status)
}

/** Serves a build with the development back end on a free port. */
async function serve({ build }) {
  const server = spawn(process.execPath, ['--import', 'tsx', 'backend/serve.ts'], {
    cwd: root,
    stdio: ['ignore', 'pipe', 'inherit'],
    env: { ...process.env, APP_DIR: build, PORT: '0' },
  })
  const stop = () => server.kill()
  process.on('exit', stop)
  const [line] = await once(server.stdout, 'data')
  return { address: String(line).trim(), stop }
}

export async function openBench() {
  if (!process.env.KEEP_BUILD)
    Object.values(PROJECTS).forEach(build)
  const servers = {}
  for (const [name, project] of Object.entries(PROJECTS))
    servers[name] = await serve(project)
  installBrowser()
  const browser = await chromium.launch({ executablePath: findBrowser(), args: ARGS })
  /** What the browser stores after a login: `open` gives it to every page of the app. */
  let storageState

  /** A phone that has never seen the project's files. Close its context after a single use. */
  async function open(project, path = '', storage = storageState, waitUntil = 'load') {
    const context = await browser.newContext({ ...PHONE, storageState: project === 'app' ? storage : undefined })
    await context.addInitScript(skipLaunchPage)
    const page = await context.newPage()
    await page.goto(`${servers[project].address}/#/${path}`, { waitUntil })
    return page
  }

  async function logIn() {
    const page = await open('app', 'pages/system/login/login')
    await page.getByText('王建国', { exact: true }).tap()
    await page.waitForURL(address => !address.href.includes('login'))
    storageState = await page.context().storageState()
    await page.context().close()
  }
  await logIn()

  const phones = []

  /** The project's phone build in the rig of the tests, not yet started. `isWhole`: its script isn't cut into parts. */
  async function phone(project, { isWhole = false } = {}) {
    const page = await (await browser.newContext(PHONE)).newPage()
    phones.push(await newPhone(PROJECTS[project].folder, { page, backEnd: servers[project].address, isWhole }))
    return phones.at(-1)
  }

  return {
    open,
    phone,
    async closePages() {
      await Promise.all(phones.splice(0).filter(({ page }) => !page.isClosed()).map(phone => phone.putAway()))
      await Promise.all(browser.contexts().map(context => context.close()))
    },
    async close() {
      await browser.close()
      Object.values(servers).forEach(({ stop }) => stop())
    },
  }
}

/** Milliseconds from a tap until the page that it opens is drawn, or the part of it that counts. */
export function timeToPage(opener, path, part = 'uni-page-body > *') {
  return opener.evaluate((element, drawn) => new Promise((resolve) => {
    const start = performance.now()
    const watcher = new MutationObserver(() => {
      if (!document.querySelector(drawn))
        return
      watcher.disconnect()
      // The timeout ends after the frame has been drawn.
      requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - start)))
    })
    watcher.observe(document.body, { childList: true, subtree: true })
    element.click()
  }), `uni-page[data-page="${path}"] ${part}`)
}
