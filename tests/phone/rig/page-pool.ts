import type { Browser, BrowserContext, Page } from '@playwright/test'
import type { Network } from './network'
import type { ViewFacts, ViewMessage } from './view-script'
import { installPlus } from './view-script'

/** The tap that has closed a view may still be waiting for the browser's answer. */
const REST = 300

/** Browser pages for web views. Opening one costs more than all that a view does in it, so they are used again. */
export class PagePool {
  private readonly contexts: Promise<BrowserContext>[] = []
  private readonly free: Page[] = []

  constructor(
    private readonly browser: Browser,
    private readonly network: Network,
    private readonly facts: ViewFacts,
    private readonly hear: (viewId: string, message: ViewMessage) => void,
  ) {}

  async take(): Promise<Page> {
    return this.free.shift() ?? this.open()
  }

  giveBack(page: Page): void {
    setTimeout(() => {
      for (const event of ['pageerror', 'console', 'request', 'response', 'requestfinished', 'requestfailed'])
        page.removeAllListeners(event)
      this.free.push(page)
    }, REST).unref()
  }

  async close(): Promise<void> {
    await Promise.allSettled(this.contexts.map(async context => (await context).close()))
  }

  private async open(): Promise<Page> {
    const { width, height } = this.facts.screen
    // Each in a context of its own: pages that share one aren't all drawn.
    const opening = this.browser.newContext({ viewport: { width, height }, deviceScaleFactor: 1, hasTouch: true, isMobile: true, locale: 'zh-CN' })
    this.contexts.push(opening)
    const context = await opening
    await context.exposeFunction('tellRig', (viewId: string, text: string) => this.hear(viewId, JSON.parse(text)))
    await context.addInitScript(installPlus, this.facts)
    await context.route(/^https?:/, (route) => {
      const url = this.network.locate(route.request().url())
      return url ? route.continue({ url }) : route.abort()
    })
    return context.newPage()
  }
}
