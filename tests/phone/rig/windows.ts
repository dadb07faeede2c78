import type { Browser } from '@playwright/test'
import type { System } from './device'
import type { Engine } from './engine'
import type { Network } from './network'
import type { ViewStyle } from './web-view'
import { INSETS, SCREEN } from './device'
import { PagePool } from './page-pool'
import { WebView } from './web-view'

interface Surroundings {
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
  readonly engine: Engine
  readonly fail: Surroundings['fail']
  readonly pages: PagePool
  readonly byId = new Map<string, WebView>()
  /** The route of every view that has come into sight, the oldest first. */
  readonly seen: string[] = []
  /** What has crossed the bridge towards the views. */
  bytesSent = 0

  private shown: WebView[] = []

  constructor({ browser, folder, system, engine, network, fail, hear }: Surroundings) {
    this.folder = folder
    this.engine = engine
    this.fail = fail
    this.pages = new PagePool(browser, network, { system, folder, screen: SCREEN, insets: INSETS }, (id, message) => {
      const view = this.byId.get(id)
      if ('close' in message)
        view?.close()
      else if (view)
        hear(message)
    })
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
    view.ready().then(() => view.page && this.pages.giveBack(view.page))
  }

  async close(): Promise<void> {
    this.byId.forEach(view => view.isClosed = true)
    await this.pages.close()
  }
}
