// What a fresh machine with Node alone lacks: the packages, and for the tests a browser.
import { spawnSync } from 'node:child_process'
import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import process from 'node:process'
import { fileURLToPath } from 'node:url'
import { isDeepStrictEqual } from 'node:util'

export const root = fileURLToPath(new URL('..', import.meta.url))

/** The script behind each command: the command's file in `.bin` needs a shell on Windows, which fails if this folder's path has a space. */
const COMMANDS = {
  playwright: '@playwright/test/cli.js',
  tsx: 'tsx/dist/cli.mjs',
  uni: '@dcloudio/vite-plugin-uni/bin/uni.js',
}

export const commandOf = name => join(root, 'node_modules', COMMANDS[name])

/** Runs a command with the terminal as its own; ends this process with its exit code when it fails. */
function run(command, args, options) {
  const { status, error } = spawnSync(command, args, { cwd: root, stdio: 'inherit', ...options })
  if (error)
    throw error
  if (status !== 0)
    process.exit(status ?? 1)
}

export function runPackage(name, args = [], env = {}, cwd = root) {
  run(process.execPath, [commandOf(name), ...args], { cwd, env: { ...process.env, ...env } })
}

/** Installs the packages of the lock file, unless just these are here already. Fails if `package.json` names others. */
export function installPackages() {
  const { dependencies, devDependencies } = JSON.parse(readFileSync(join(root, 'package.json'), 'utf8'))
  const lock = readFileSync(join(root, 'package-lock.json'), 'utf8')
  const locked = JSON.parse(lock).packages['']
  const marker = join(root, 'node_modules', '.installed-lock')
  const isInstalled = existsSync(marker) && readFileSync(marker, 'utf8') === lock
  if (isInstalled && isDeepStrictEqual({ ...locked, dependencies, devDependencies }, locked))
    return
  console.log('Installing packages …')
  run('npm ci --include=dev --no-audit --no-fund --loglevel=error', [], { shell: true })
  writeFileSync(marker, lock)
}

/** The headless shell comes first: it does the same work in half the processor time. */
const BROWSERS = ['chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome']

/** The path of the system's Chromium; nothing where the test runner has to bring its own. */
export function findBrowser() {
  const folders = (process.env.PATH ?? '').split(delimiter)
  const files = BROWSERS.flatMap(name => folders.map(folder => join(folder, name)))
  return [process.env.CHROME_PATH, ...files].find(file => file && existsSync(file))
}

export function installBrowser() {
  if (findBrowser())
    return
  const hasApt = process.getuid?.() === 0 && existsSync('/usr/bin/apt-get')
  if (hasApt) {
    console.log('Installing Chromium …')
    const quiet = { stdio: ['ignore', 'ignore', 'inherit'], env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } }
    spawnSync('apt-get', ['update', '-qq'], quiet)
    // Debian has this package. On Ubuntu the install fails, and the test runner brings its own browser.
    if (spawnSync('apt-get', ['install', '-y', '-qq', 'chromium-headless-shell', 'fonts-noto-cjk'], quiet).status === 0)
      return
  }
  runPackage('playwright', ['install', ...hasApt ? ['--with-deps'] : [], 'chromium'])
  // A bare Linux lacks libraries that it needs. The test runner says nothing of them, and each browser test would fail.
  const start = 'import("@playwright/test").then(({ chromium }) => chromium.launch()).then(browser => browser.close())'
  if (spawnSync(process.execPath, ['-e', start], { cwd: root, stdio: 'inherit' }).status === 0)
    return
  console.error('The browser doesn\'t start. If it lacks libraries of the system, this installs them: npx playwright install-deps chromium')
  process.exit(1)
}
