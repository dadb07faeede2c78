import type { Page, Request } from '@playwright/test'
import type { Windows } from './windows'
import { Buffer } from 'node:buffer'
import { BARS, INSETS, SCREEN } from './device'
import { describe } from './engine'
import { Events } from './events'
import { bareComponents } from './styles'

export interface ViewStyle {
  titleNView?: { titleText?: string, type?: string } | false
  background?: string
  zindex?: number
  /** What the iPhone's swipe back does to the view. */
  popGesture?: 'close' | 'hide' | 'none'
}

/** Runs in the view. */
function dragFromEdge(): void {
  const target = document.elementFromPoint(4, 400)!
  const at = (clientX: number) => [new Touch({ identifier: 1, target, clientX, clientY: 400, pageX: clientX, pageY: 400 })]
  const fire = (type: string, touches: Touch[], changedTouches: Touch[]) =>
    target.dispatchEvent(new TouchEvent(type, { bubbles: true, cancelable: true, touches, changedTouches }))
  fire('touchstart', at(4), at(4))
  for (const x of [80, 160, 240])
    fire('touchmove', at(x), at(x))
  fire('touchend', [], at(240))
}

/** A native window with a page in it: to the app a `plus.webview` object, to the test a browser page. */
export class WebView {
  /** Set by the runtime when it puts a page into the view. */
  declare readonly __uniapp_route?: string

  /** There once the view has loaded. */
  page!: Page
  isTab = false
  isClosed = false
  readonly events: Events
  private steps: Promise<unknown> = Promise.resolve()
  private waitingSteps = 0
  private readonly loading = new Set<Request>()

  constructor(private readonly windows: Windows, readonly id: string, private readonly url: string, readonly style: ViewStyle = {}) {
    this.events = new Events(windows.engine)
    this.enqueue(() => this.load())
  }

  /** The page's path, or the id of a window that is no page. */
  get route(): string {
    return this.__uniapp_route ?? this.id
  }

  get isBusy(): boolean {
    return this.waitingSteps > 0 || this.loading.size > 0
  }

  /** The part of the screen that the native bars leave. */
  get box(): { top: number, height: number } {
    const { titleNView } = this.style
    const top = titleNView && titleNView.type !== 'transparent' ? BARS.status + BARS.title : 0
    return { top, height: SCREEN.height - top - (this.isTab ? BARS.tabs : 0) }
  }

  async ready(): Promise<void> {
    await this.steps
  }

  fit(): void {
    this.enqueue(() => this.page.setViewportSize({ width: SCREEN.width, height: this.box.height }))
  }

  checkStyles(): Promise<void> {
    this.enqueue(async () => {
      for (const element of await bareComponents(this.page))
        this.fail(`a component without its styles: ${element}`)
    })
    return this.ready()
  }

  // What the runtime calls.

  addEventListener(...args: Parameters<Events['on']>): void {
    this.events.on(...args)
  }

  removeEventListener(...args: Parameters<Events['off']>): void {
    this.events.off(...args)
  }

  getURL(): string {
    return this.url
  }

  getStyle(): object {
    return this.windows.engine.own({ width: SCREEN.width, ...this.style })
  }

  setStyle({ titleNView, ...more }: ViewStyle): void {
    Object.assign(this.style, more)
    if (titleNView !== undefined)
      this.style.titleNView = titleNView && { ...this.style.titleNView, ...titleNView }
    this.fit()
  }

  getSafeAreaInsets(): object {
    return INSETS
  }

  evalJS(code: string): void {
    this.windows.bytesSent += Buffer.byteLength(code)
    this.enqueue(() => this.page.evaluate(`${code};undefined`))
  }

  /** Only the canvas asks, for the width of a text. A browser page can't be asked synchronously, so it is estimated. */
  evalJSSync(code: string): number {
    const [text, font] = JSON.parse(`[${code.slice(code.lastIndexOf('})(') + 3, -1)}]`) as [string, string]
    const size = Number(/(?<![\d.])([\d.]+)px/.exec(font)?.[1] ?? 10)
    return [...text].reduce((width, letter) => width + (letter > '~' ? size : 0.56 * size), 0)
  }

  show(_animation?: string, _ms?: number, done?: () => void): void {
    this.windows.raise(this)
    this.windows.engine.answer(() => {
      this.events.emit('show')
      done?.()
    })
  }

  hide(): void {
    this.windows.lower(this)
  }

  close(): void {
    if (this.isClosed)
      return
    this.isClosed = true
    this.windows.remove(this)
    this.windows.engine.answer(() => this.events.emit('close'))
  }

  children(): WebView[] {
    return []
  }

  append(): void {}

  setVisible(): void {}

  beginPullToRefresh(): void {
    this.windows.engine.answer(() => this.events.emit('pullToRefresh'))
  }

  endPullToRefresh(): void {}

  /** The system closes the view first and tells afterwards. Where that is turned off, the page sees a finger. */
  async swipeBack(): Promise<void> {
    const { popGesture } = this.style
    if (popGesture === 'none')
      return this.page.evaluate(dragFromEdge)
    this.events.emit('popGesture', { type: 'start' })
    if (popGesture === 'hide')
      this.hide()
    else
      this.close()
    this.events.emit('popGesture', { type: 'end', result: true })
  }

  private fail(error: string): void {
    if (!this.isClosed)
      this.windows.fail(`${this.route}: ${error}`)
  }

  /** A browser page takes orders asynchronously; a view takes them in turn. */
  private enqueue(step: () => Promise<unknown>): void {
    this.waitingSteps++
    this.steps = this.steps
      .then(() => this.isClosed || step())
      .catch(error => this.fail(describe(error)))
      .finally(() => this.waitingSteps--)
  }

  private async load(): Promise<void> {
    const address = new URL(this.url.replace(/^_www\//, ''), `file://${this.windows.folder}/`)
    address.searchParams.set('view', this.id)
    const page = await this.windows.pages.take()
    this.watch(page)
    await page.setViewportSize({ width: SCREEN.width, height: this.box.height })
    await page.goto(address.href)
    this.page = page
  }

  private watch(page: Page): void {
    page.on('pageerror', error => this.fail(describe(error)))
    page.on('console', (message) => {
      if (message.type() === 'error' && !message.text().startsWith('Failed to load resource'))
        this.fail(`console.error: ${message.text()}`)
    })
    page.on('request', request => this.loading.add(request))
    page.on('requestfinished', request => this.loading.delete(request))
    page.on('response', response => response.status() >= 400 && this.fail(`missing file ${response.url()}`))
    page.on('requestfailed', (request) => {
      this.loading.delete(request)
      const isWithdrawn = request.failure()?.errorText === 'net::ERR_ABORTED'
      // A page without styles has no file for them.
      if (!isWithdrawn && !request.url().endsWith(`/${this.route}.css`))
        this.fail(`missing file ${request.url().slice(0, 200)}`)
    })
  }
}
