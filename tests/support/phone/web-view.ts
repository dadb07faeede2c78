import type { Frame } from '@playwright/test'
import type { Windows } from './windows'
import { Buffer } from 'node:buffer'
import { setTimeout as sleep } from 'node:timers/promises'
import { describe } from './engine'
import { Events } from './events'
import { SCREEN } from './model'
import { bareComponents } from './styles'

interface TitleBar {
  titleText?: string
  buttons?: { text: string, onclick: () => void }[]
}

export interface ViewStyle {
  titleNView?: TitleBar | false
  background?: string
  zindex?: number
  /** What the iPhone's swipe back does to the view. The framework sets "appback" for a first page, which is to stay. */
  popGesture?: 'close' | 'hide' | 'none' | 'appback'
  /** Whether the page can be pulled down. The framework stops that while a finger moves a list, but only if `support` is set here. */
  pullToRefresh?: PullToRefresh
}

interface PullToRefresh {
  support?: boolean
}

/** Runs in the view. Resolves when the view has drawn its latest changes, which takes a frame or two. */
function nextFrames(): Promise<void> {
  return new Promise(done => requestAnimationFrame(() => requestAnimationFrame(() => setTimeout(done))))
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

/** A native window with a page in it: to the app a `plus.webview` object, to the test a frame of the screen. */
export class WebView {
  /** Set by the runtime when it puts a page into the view. */
  declare readonly __uniapp_route?: string

  /** There once the view has loaded. */
  frame!: Frame
  isTab = false
  /** Until it has been drawn. */
  isOpening = false
  isClosed = false
  /** The circle of a page that was pulled down turns. */
  isRefreshing = false
  private canBePulled: boolean
  readonly events: Events
  private steps: Promise<unknown> = Promise.resolve()
  private waitingSteps = 0

  constructor(private readonly windows: Windows, readonly id: string, private readonly url: string, readonly style: ViewStyle = {}) {
    this.events = new Events(windows.engine)
    this.canBePulled = Boolean(style.pullToRefresh?.support)
    this.enqueue(() => this.load())
  }

  /** The page's path, or the id of a window that is no page. */
  get route(): string {
    return this.__uniapp_route ?? this.id
  }

  get isBusy(): boolean {
    return this.waitingSteps > 0
  }

  async ready(): Promise<void> {
    await this.steps
  }

  /** Resolves when the view has drawn all that the script has told it. Its own messages up to then have arrived, too. */
  async drawn(): Promise<void> {
    await this.steps
    // It may be closed meanwhile.
    await this.frame?.evaluate(nextFrames).catch(() => {})
  }

  checkStyles(): Promise<void> {
    this.enqueue(async () => {
      for (const element of await bareComponents(this.frame))
        this.fail(`a component without its styles: ${element}`)
    })
    return this.ready()
  }

  tapTitleButton(index: number): void {
    const { titleNView } = this.style
    this.windows.engine.call(titleNView ? titleNView.buttons?.[index].onclick : undefined, {})
  }

  // What the framework and the app call, as on any `plus.webview` object.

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
    return this.windows.engine.fromPhone({ width: SCREEN.width, ...this.style })
  }

  setStyle({ titleNView, ...more }: ViewStyle): void {
    Object.assign(this.style, more)
    if (titleNView !== undefined)
      this.style.titleNView = titleNView && { ...this.style.titleNView, ...titleNView }
    if (more.pullToRefresh)
      this.setPullToRefresh(more.pullToRefresh)
    this.windows.redraw()
  }

  /** A title bar or the tabs keep the view clear of what the system draws. */
  getSafeAreaInsets(): object {
    const { insets } = this.windows.screen
    return { ...insets, top: this.style.titleNView ? 0 : insets.top, bottom: this.isTab ? 0 : insets.bottom }
  }

  evalJS(code: string): void {
    this.windows.bytesSent += Buffer.byteLength(code)
    this.enqueue(() => this.frame.evaluate(`${code};undefined`))
  }

  /** Only the canvas asks, for the width of a text. A browser page can't be asked synchronously, so it is estimated. */
  evalJSSync(code: string): number {
    const [text, font] = JSON.parse(`[${code.slice(code.lastIndexOf('})(') + 3, -1)}]`) as [string, string]
    const size = Number(/(?<![\d.])([\d.]+)px/.exec(font)?.[1] ?? 10)
    return [...text].reduce((width, letter) => width + (letter > '~' ? size : 0.56 * size), 0)
  }

  /** The app hears of it once the animation is over. A view that has been closed before never shows. */
  show(_animation?: string, ms?: number, done?: () => void): void {
    if (this.isClosed)
      return
    this.windows.raise(this)
    this.windows.engine.answer(() => {
      this.events.emit('show')
      done?.()
    }, undefined, ms)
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

  setPullToRefresh({ support = false }: PullToRefresh): void {
    this.canBePulled = support
  }

  beginPullToRefresh(): void {
    this.isRefreshing = true
    this.windows.engine.answer(() => this.events.emit('pullToRefresh'))
  }

  /** Android only ends the refresh of a page that can still be pulled down. */
  endPullToRefresh(): void {
    this.isRefreshing &&= !this.canBePulled
  }

  /** Pulls the page down as a user does, and tells whether it gives way. */
  pullDown(): boolean {
    if (this.canBePulled)
      this.beginPullToRefresh()
    return this.canBePulled
  }

  /** The system closes the view by itself, before it tells the app of the swipe's end. With the gesture off, the page gets the touches. */
  async swipeBack(ms = 0): Promise<void> {
    const { popGesture } = this.style
    if (popGesture === 'none' || popGesture === 'appback')
      return this.frame.evaluate(dragFromEdge)
    this.events.emit('popGesture', { type: 'start' })
    await sleep(ms)
    if (popGesture === 'hide')
      this.hide()
    else
      this.close()
    this.events.emit('popGesture', { type: 'end', result: true })
  }

  /** An iPhone short of memory throws away what a view shows. The platform loads the view anew, and tells. */
  async lose(): Promise<void> {
    this.events.emit('recovery')
    this.enqueue(() => this.frame.goto(this.frame.url()))
    await this.drawn()
  }

  /** As on a slow phone, what the script tells the view arrives late: only when the test calls `letGo`. */
  holdBack() {
    const { evalJS } = this
    const held: string[] = []
    this.evalJS = code => void held.push(code)
    return {
      held,
      letGo: () => {
        this.evalJS = evalJS
        held.forEach(code => this.evalJS(code))
      },
    }
  }

  private fail(error: string): void {
    if (!this.isClosed)
      this.windows.fail(`${this.route}: ${error}`)
  }

  /** A frame takes orders asynchronously; a view takes them in turn. */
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
    const frame = await this.windows.screen.addWindow(this.id)
    this.windows.redraw()
    await frame.goto(address.href)
    this.frame = frame
  }
}
