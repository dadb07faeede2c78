import type { Browser, BrowserContext, Page } from '@playwright/test'
import type { System } from './device'
import type { Engine } from './engine'
import type { Network } from './network'
import type { ViewStyle } from './web-view'
import { SCREEN } from './device'
import { WebView } from './web-view'

export interface Surroundings {
  browser: Browser
  /** The phone build. */
  folder: string
  system: System
  engine: Engine
  network: Network
  fail: (error: string) => void
  /** A view has a message for the app's script, or has called something native. */
  hear: (message: { data: unknown } | { native: string }) => void
}

/** The web views of the app, and their order on the screen. */
export class Windows {
  readonly folder: string
  readonly system: System
  readonly engine: Engine
  readonly fail: Surroundings['fail']
  readonly hear: Surroundings['hear']
  readonly byId = new Map<string, WebView>()
  /** The route of every view that has come into sight, the oldest first. */
  readonly seen: string[] = []
  /** What has crossed the bridge towards the views. */
  bytesSent = 0

  private shown: WebView[] = []
  private readonly contexts: Promise<BrowserContext>[] = []
  /** Opening a browser page is slow: the next one stands ready. */
  private spare: Promise<Page>

  constructor(private readonly surroundings: Surroundings) {
    this.folder = surroundings.folder
    this.system = surroundings.system
    this.engine = surroundings.engine
    this.fail = surroundings.fail
    this.hear = surroundings.hear
    this.spare = this.openPage()
  }

  /** From the bottom up. */
  get inSight(): WebView[] {
    return [...this.shown].sort((a, b) => (a.style.zindex ?? 0) - (b.style.zindex ?? 0))
  }

  get top(): WebView {
    return this.inSight.at(-1)!
  }

  get isBusy(): boolean {
    return [...this.byId.values()].some(view => view.isBusy)
  }

  create(url: string, id: string, style?: ViewStyle, extras?: object): WebView {
    const view = Object.assign(new WebView(this, id, url, { ...style }), extras)
    this.byId.set(id, view)
    return view
  }

  raise(view: WebView): void {
    this.lower(view)
    this.shown.push(view)
    this.seen.push(view.route)
  }

  lower(view: WebView): void {
    this.shown = this.shown.filter(other => other !== view)
  }

  remove(view: WebView): void {
    this.lower(view)
    this.byId.delete(view.id)
    // Not at once: the tap that has closed the view is still waiting for the browser's answer.
    setTimeout(() => view.ready().then(() => view.page?.context().close()).catch(() => {}), 1000).unref()
  }

  takePage(): Promise<Page> {
    const taken = this.spare
    this.spare = this.openPage()
    return taken
  }

  async close(): Promise<void> {
    this.byId.forEach(view => view.isClosed = true)
    await Promise.allSettled(this.contexts.map(async context => (await context).close()))
  }

  private openPage(): Promise<Page> {
    const { browser, network } = this.surroundings
    // Each in a context of its own: pages that share one aren't all drawn.
    const opening = browser.newContext({
      viewport: { width: SCREEN.width, height: SCREEN.height },
      deviceScaleFactor: 1,
      hasTouch: true,
      isMobile: true,
      locale: 'zh-CN',
    })
    this.contexts.push(opening)
    const page = opening.then(async (context) => {
      await context.route(/^https?:/, async (route) => {
        const url = network.locate(route.request().url())
        await (url ? route.continue({ url }) : route.abort())
      })
      return context.newPage()
    })
    // The last spare page is closed while it opens. A view that takes one hears of its failure.
    page.catch(() => {})
    return page
  }
}
