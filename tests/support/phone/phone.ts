import type { Locator, Page } from '@playwright/test'
import type { Device } from '../device'
import type { System } from './model'
import { resolve } from 'node:path'
import { setTimeout as sleep } from 'node:timers/promises'
import { deviceOf } from '../device'
import { Runtime } from './runtime'
import { Screen } from './screen'

const TAB_PAGES = /^pages\/(?:home\/index|app|mine\/index)$/
const LAUNCH_PAGE = 'advertisePage'
const PATIENCE = 30_000
/** In ms: before each tap or check of a test, the app gets at most this long to come to rest. After that, the tap or check itself waits. */
const STEP_PATIENCE = 2000

export interface PhoneOptions {
  /** Address of the development back end. */
  backEnd: string
  system?: System
  /** The phone build. */
  folder?: string
}

/** The phone in a user's hand, with the phone build on it. */
export class Phone implements Device {
  readonly errors: string[] = []
  readonly top: Locator
  readonly title: Locator
  readonly tabs: Locator
  readonly dateButton: Locator
  /** A new one for each start of the app. */
  app: Runtime
  private isOn = false

  private constructor(private readonly screen: Screen, private readonly options: Required<PhoneOptions>) {
    const { page } = screen
    this.top = page.frameLocator('.window.top iframe').locator('body')
    this.title = page.locator('.window.top h1')
    this.tabs = page.locator('.window.top .tabs button')
    this.dateButton = page.locator('.wheel')
    this.app = this.install()
  }

  /** An empty browser page becomes the phone's screen. The app is not started yet. */
  static async inHand(page: Page, { backEnd, system = 'Android', folder = 'dist/test/app' }: PhoneOptions): Promise<Phone> {
    const options = { backEnd, system, folder: resolve(folder) }
    const phone = new Phone(await Screen.on(page, options), options)
    // Runs before each tap or check of a test, which could otherwise hit a page that the app's script is about to change.
    await page.addLocatorHandler(page.locator('html'), () => phone.app.rest(STEP_PATIENCE), { noWaitAfter: true })
    return phone
  }

  get page(): Page {
    return this.screen.page
  }

  get engine() {
    return this.app.engine
  }

  get native() {
    return this.app.native
  }

  get windows() {
    return this.app.windows
  }

  /** The app's own `uni`. */
  get uni(): Uni {
    return this.app.uni
  }

  get route(): string {
    return this.windows.top?.route ?? ''
  }

  /** Starts the app and skips its launch page, if it has one. */
  async start(): Promise<void> {
    this.isOn = true
    await this.app.boot()
    this.app.runApp()
    const launchPage = this.windows.byId.get(LAUNCH_PAGE)
    await launchPage?.ready()
    await launchPage?.frame.getByText('跳过').tap().catch((error) => {
      // On a busy machine, the launch page may close by itself before the tap.
      if (!launchPage.isClosed)
        throw error
    })
    await this.settled()
  }

  async restart(path?: string): Promise<void> {
    const { storage, position, rights } = this.native
    this.app.stop()
    await this.screen.clear()
    this.app = this.install()
    storage.forEach((value, key) => this.native.storage.set(key, value))
    Object.assign(this.native, { position, rights })
    await this.start()
    if (path)
      await this.open(path)
  }

  async open(path: string, how?: 'reLaunch'): Promise<void> {
    if (!this.isOn)
      await this.start()
    const route = path.replace(/^\/|\?.*/g, '')
    const before = this.windows.seen.length
    const opener = this.uni[how ?? (TAB_PAGES.test(route) ? 'switchTab' : 'navigateTo')] as Uni['navigateTo']
    const target = this.engine.fromPhone({ url: path.replace(/^\/?/, '/') })
    // The app may be opening a page by itself, even this one: until it has, the framework refuses another call as "locked".
    await this.until(async () => this.route === path.replace(/^\//, '') || opener(target).then(() => true, ({ errMsg }) => {
      if (!errMsg.endsWith('locked'))
        throw new Error(errMsg)
      return false
    }), `open ${path}`)
    // By now, another page may already have replaced the one that was opened.
    await this.until(() => this.route === route || this.windows.seen.includes(route, before), `open ${path}`)
    await this.settled()
  }

  async pressBack(): Promise<void> {
    await this.awake()
    this.native.events.emit('backbutton')
    await this.settled()
  }

  /** The swipe from the left edge of an iPhone, by a finger that takes so long. */
  async swipeBack(ms?: number): Promise<void> {
    await this.awake()
    await this.windows.top.swipeBack(ms)
    await this.settled()
  }

  settled(): Promise<void> {
    return this.app.settled()
  }

  async stored(): Promise<Record<string, string>> {
    return Object.fromEntries(this.native.storage)
  }

  async moveTo(place: { latitude: number, longitude: number }): Promise<void> {
    this.native.position = place
    this.native.rights = { locationAuthorized: 'authorized' }
  }

  async putAway(): Promise<void> {
    this.app.stop()
    await this.page.unrouteAll({ behavior: 'ignoreErrors' })
  }

  /** Right after a page has changed, a press counts as the second of a double tap. */
  private awake(): Promise<void> {
    return this.top.locator('.tap-shield').first().waitFor({ state: 'detached' })
  }

  private install(): Runtime {
    return new Runtime({ screen: this.screen, errors: this.errors, ...this.options })
  }

  private async until(isDone: () => boolean | Promise<boolean>, aim: string): Promise<void> {
    const asked = Date.now()
    while (!await isDone()) {
      if (Date.now() - asked > PATIENCE)
        throw new Error(`Could not ${aim}: the phone is at ${this.route}`)
      await sleep(30)
    }
  }
}

/** For what only a phone has. */
export const phoneOf = (page: Page) => deviceOf(page) as Phone
