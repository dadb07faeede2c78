import type { Locator, Page } from '@playwright/test'
import type { RuntimeOptions } from './runtime'
import { setTimeout as sleep } from 'node:timers/promises'
import { Runtime } from './runtime'
import { saveScreen } from './screenshot'

const TABS = ['首页', '应用', '我的'] as const
const TAB_PAGES = /^\/pages\/(?:home\/index|app|mine\/index)$/
const LAUNCH_PAGE = 'advertisePage'
const PATIENCE = 20_000
/** A second tap that comes sooner counts as none. */
const DOUBLE_TAP = 500

/** A whole text, or a way to find something on whichever page is on top. */
type Target = string | ((page: Page) => Locator)

/** The phone in a user's hand. Each act ends when the app has come to rest. */
export class Phone extends Runtime {
  constructor(private readonly options: RuntimeOptions) {
    super(options)
  }

  /** The page on top. Each page is a browser page of its own: ask again after a navigation. */
  get page(): Page {
    return this.windows.top.page
  }

  get route(): string {
    return this.windows.top?.route ?? ''
  }

  /** Starts the app and skips its launch page. */
  async start(): Promise<void> {
    await this.boot()
    this.runApp()
    const launchPage = this.windows.byId.get(LAUNCH_PAGE)!
    await launchPage.ready()
    await launchPage.page.getByText('跳过').tap().catch((error) => {
      // On a busy machine its time runs out first.
      if (!launchPage.isClosed)
        throw error
    })
  }

  /** The phone on which the app has been closed: only its storage is left. Whoever takes it stops it. */
  async closeApp(): Promise<Phone> {
    await this.stop()
    const phone = new Phone(this.options)
    this.native.storage.forEach((value, key) => phone.native.storage.set(key, value))
    return phone
  }

  /** Starts the app and logs a sample user in. He lands on the home tab, where no new notice greets him. */
  async logIn(name = '王建国'): Promise<void> {
    this.network.intercept('msg/latest/published', () => Response.json({ success: true, result: null }))
    await this.start()
    await this.at('login/login')
    await this.tap(name)
    await this.at('home/index')
  }

  /** Opens a page as the app's own code would: parameters are encoded once. */
  async open(url: string, how: 'navigateTo' | 'reLaunch' = 'navigateTo'): Promise<void> {
    const route = url.replace(/^\/|\?.*/g, '')
    const before = this.windows.seen.length
    const opener = how === 'navigateTo' && TAB_PAGES.test(url) ? 'switchTab' : how
    await (this.uni[opener] as Uni['reLaunch'])(this.engine.own({ url }))
    // It may have made way for another page by now.
    await this.until(() => this.route === route || this.windows.seen.includes(route, before), `open ${url}`)
    await this.settled()
  }

  /** Waits for the page whose path ends so. */
  async at(route: string): Promise<void> {
    await this.until(() => this.route.endsWith(route), `reach ${route}`)
    await this.settled()
  }

  /** Waits until the page on top shows it, and answers the first of its kind. */
  async see(target: Target): Promise<Locator> {
    const find = (page: Page) => (typeof target === 'string' ? page.getByText(target, { exact: true }) : target(page)).filter({ visible: true }).first()
    let found: Locator | undefined
    await this.until(async () => {
      const page = this.windows.top?.page
      found = page && find(page)
      // The page can be closed while it is searched.
      return Boolean(await found?.count().catch(() => 0))
    }, `see ${target}`)
    return found!
  }

  async tap(target: Target): Promise<void> {
    await (await this.see(target)).tap()
    await this.settled()
  }

  /** Types into an input or a text area with the system's keyboard. */
  async fill(target: Exclude<Target, string>, text: string): Promise<void> {
    await (await this.see(target)).fill(text)
    await this.settled()
  }

  /** Presses keys of the app's own number keyboard. */
  async keys(...keys: string[]): Promise<void> {
    for (const key of keys)
      await this.tap(page => page.locator('.digital-keyboard').getByText(key, { exact: true }))
  }

  /** Taps a button at the bottom of a page, no faster than a thumb. */
  async tapFoot(text: string): Promise<void> {
    await sleep(DOUBLE_TAP)
    await this.tap(page => page.locator('.pub-suspend').getByText(text, { exact: true }))
  }

  async tapTab(name: typeof TABS[number]): Promise<void> {
    this.native.events.emit('tab', { index: TABS.indexOf(name) })
    await this.settled()
  }

  async pressBack(): Promise<void> {
    // Right after a page has changed, a press counts as the second of a double tap.
    await this.page.locator('.tap-shield').first().waitFor({ state: 'detached' })
    this.native.events.emit('backbutton')
    await this.settled()
  }

  /** The swipe from the left edge of an iPhone. */
  async swipeBack(): Promise<void> {
    await this.page.locator('.tap-shield').first().waitFor({ state: 'detached' })
    await this.windows.top.swipeBack()
    await this.settled()
  }

  async pullDown(): Promise<void> {
    this.windows.top.beginPullToRefresh()
    await this.settled()
  }

  /** All that the page on top says, in one line. */
  async text(): Promise<string> {
    // eslint-disable-next-line unicorn/prefer-dom-node-text-content -- only what is in sight
    return (await this.page.locator('body').innerText()).replace(/\s+/g, ' ')
  }

  screenshot(path: string): Promise<void> {
    return saveScreen(this.options.browser, this.windows.inSight, path)
  }

  private async until(isDone: () => boolean | Promise<boolean>, aim: string): Promise<void> {
    const asked = Date.now()
    while (!await isDone()) {
      if (Date.now() - asked > PATIENCE)
        throw new Error(`Could not ${aim}: the phone is at ${this.route}, which says "${(await this.text()).slice(0, 400)}"`)
      await sleep(30)
    }
  }
}
