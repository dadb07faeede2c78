import type { Request } from '@playwright/test'
import type { Engine } from './engine'
import type { System } from './model'
import type { DrawnWindow, NativeTap, Screen } from './screen'
import type { ViewMessage } from './view-script'
import type { ViewStyle } from './web-view'
import { describe } from './engine'
import { WebView } from './web-view'

export const TABS = ['首页', '应用', '我的'] as const

interface Surroundings {
  screen: Screen
  system: System
  /** The phone build. */
  folder: string
  engine: Engine
  fail: (error: string) => void
  /** A view has a message for the app's script, or has called something native. */
  hear: (message: { data: unknown } | { native: string }) => void
  /** Something that the system has drawn was tapped. */
  feel: (tap: NativeTap) => void
}

/** The web views of the app, and their order on the screen. */
export class Windows {
  readonly folder: string
  readonly engine: Engine
  readonly screen: Screen
  readonly fail: Surroundings['fail']
  readonly byId = new Map<string, WebView>()
  /** The route of every view that has come into sight, the oldest first. */
  readonly seen: string[] = []
  /** What has crossed the bridge towards the views. */
  bytesSent = 0

  private shown: WebView[] = []
  private readonly loading = new Set<Request>()
  private steps: Promise<unknown> = Promise.resolve()
  private waitingSteps = 0
  private isStale = false
  private isOff = false

  constructor(private readonly surroundings: Surroundings) {
    this.screen = surroundings.screen
    this.folder = surroundings.folder
    this.engine = surroundings.engine
    this.fail = surroundings.fail
    this.screen.hear = (viewId, text) => this.hear(viewId, text)
    this.watch()
  }

  /** From the bottom up. */
  get inSight(): WebView[] {
    return [...this.shown].sort((a, b) => (a.style.zindex ?? 0) - (b.style.zindex ?? 0))
  }

  get top(): WebView {
    return this.inSight.at(-1)!
  }

  get isBusy(): boolean {
    return this.loading.size > 0 || this.waitingSteps > 0 || [...this.byId.values()].some(view => view.isBusy)
  }

  create(url: string, id: string, style?: ViewStyle, extras?: object): WebView {
    const view = Object.assign(new WebView(this, id, url, { ...style }), extras)
    this.byId.set(id, view)
    return view
  }

  raise(view: WebView): void {
    this.lower(view)
    view.isOpening = true
    this.shown.push(view)
    this.seen.push(view.route)
  }

  lower(view: WebView): void {
    this.shown = this.shown.filter(other => other !== view)
    this.redraw()
  }

  remove(view: WebView): void {
    this.lower(view)
    this.byId.delete(view.id)
    void view.ready().then(() => this.enqueue(screen => screen.removeWindow(view.id)))
  }

  redraw(): void {
    if (this.isStale)
      return
    this.isStale = true
    this.enqueue((screen) => {
      this.isStale = false
      const { drawn } = this
      this.shown.forEach(view => view.isOpening = false)
      return screen.draw(drawn, this.path)
    })
  }

  /** Has something drawn after all that was queued before. */
  enqueue(step: (screen: Screen) => Promise<unknown>): void {
    this.waitingSteps++
    this.steps = this.steps
      .then(() => this.isOff || step(this.screen))
      .catch(error => this.isOff || this.fail(describe(error)))
      .finally(() => this.waitingSteps--)
  }

  switchOff(): void {
    this.isOff = true
    this.byId.forEach(view => view.isClosed = true)
  }

  private get drawn(): DrawnWindow[] {
    const { inSight, surroundings: { system } } = this
    const outOfSight = [...this.byId.values()].filter(view => !inSight.includes(view))
    return [...outOfSight, ...inSight].map(({ id, isTab, isOpening, style: { background = '#fff', titleNView } }, index) => ({
      id,
      // Android gives the keys to a view when it opens. When it closes, the view below doesn't get them back.
      takesKeys: isOpening || system === 'iOS',
      isShown: index >= outOfSight.length,
      background,
      title: titleNView ? titleNView.titleText ?? '' : undefined,
      buttons: titleNView ? titleNView.buttons?.map(({ text }) => text) ?? [] : [],
      tabs: isTab ? TABS : [],
    }))
  }

  /** The path of the page on top, with its parameters. */
  private get path(): string {
    const pages: { $page: { id: number, fullPath: string } }[] = this.engine.framework.getCurrentPages?.() ?? []
    const path = pages.find(({ $page }) => String($page.id) === this.top?.id)?.$page.fullPath
    return (path ?? this.top?.route ?? '').replace(/^\//, '')
  }

  private hear(viewId: string, text: string): void {
    const { hear, feel } = this.surroundings
    if (!viewId)
      return feel(JSON.parse(text))
    const message = JSON.parse(text) as ViewMessage
    const view = this.byId.get(viewId)
    if ('close' in message)
      view?.close()
    else if (view)
      hear(message)
  }

  private watch(): void {
    const { page } = this.screen
    const place = (url: string) => this.byId.get(new URL(url, 'file://').searchParams.get('view') ?? '')?.route ?? this.top?.route
    const fail = (error: string, url = '') => this.isOff || this.fail(`${place(url)}: ${error}`)
    page.on('pageerror', error => fail(describe(error)))
    page.on('console', (message) => {
      if (message.type() === 'error' && !message.text().startsWith('Failed to load resource'))
        fail(`console.error: ${message.text()}`)
    })
    const isFile = (request: Request) => request.resourceType() !== 'fetch'
    page.on('request', request => isFile(request) && this.loading.add(request))
    page.on('requestfinished', request => this.loading.delete(request))
    page.on('response', response => isFile(response.request()) && response.status() >= 400 && fail(`missing file ${response.url()}`))
    page.on('requestfailed', (request) => {
      this.loading.delete(request)
      const isWithdrawn = request.failure()?.errorText === 'net::ERR_ABORTED'
      // A page without styles has no file for them.
      const isStyle = [...this.byId.values()].some(({ route }) => request.url().endsWith(`/${route}.css`))
      if (isFile(request) && !isWithdrawn && !isStyle)
        fail(`missing file ${request.url().slice(0, 200)}`)
    })
  }
}
