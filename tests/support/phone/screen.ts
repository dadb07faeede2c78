import type { Frame, Page } from '@playwright/test'
import type { Insets } from './model'
import type { ViewFacts } from './view-script'
import { resolve } from 'node:path'
import { insetsOf, SCREEN } from './model'
import { locate } from './network'
import { installPlus } from './view-script'

/** A window as it is drawn: its web view, and the system's bars around that. */
export interface DrawnWindow {
  id: string
  isShown: boolean
  /** Whether a scanner writes into it as soon as it is on top. */
  takesKeys: boolean
  background: string
  title?: string
  buttons: string[]
  tabs: readonly string[]
}

/** What the user has touched outside the web views. */
export type NativeTap = { tab: number } | { button: number, of: string } | { choice: number }

/**
 * The glass of the phone. All that a user sees and touches is in this one browser page: a frame for
 * each web view, and what the system draws itself.
 */
export class Screen {
  /** Called with each message of a view. An empty `viewId` means a tap on what the system has drawn. */
  hear: (viewId: string, text: string) => void = () => {}

  private constructor(readonly page: Page, readonly insets: Insets) {}

  static async on(page: Page, { backEnd, ...facts }: { backEnd: string } & Pick<ViewFacts, 'system' | 'folder'>): Promise<Screen> {
    const insets = insetsOf(facts.system)
    const screen = new Screen(page, insets)
    await page.route(/^https?:/, (route) => {
      const url = locate(route.request().url(), backEnd)
      return url ? route.continue({ url }) : route.abort()
    })
    await page.exposeFunction('tellRig', (viewId: string, text: string) => screen.hear(viewId, text))
    await page.addInitScript(installPlus, { ...facts, screen: SCREEN, insets })
    await screen.clear()
    const session = await page.context().newCDPSession(page)
    await session.send('Emulation.setSafeAreaInsetsOverride', { insets: { top: insets.top, bottom: insets.bottom } })
    return screen
  }

  /** As after the app has been killed. */
  async clear(): Promise<void> {
    this.hear = () => {}
    await this.page.goto('about:blank')
    await this.page.goto(`file://${resolve('tests/support/phone/screen.html')}`)
  }

  /** An empty frame in a window of its own. */
  async addWindow(id: string): Promise<Frame> {
    const frame = await this.page.evaluateHandle((id) => {
      const place = document.body.appendChild(document.createElement('section'))
      place.id = `window-${id}`
      place.className = 'window'
      return place.appendChild(document.createElement('iframe'))
    }, id)
    return (await frame.contentFrame())!
  }

  removeWindow(id: string): Promise<void> {
    return this.page.evaluate(id => document.getElementById(`window-${id}`)?.remove(), id)
  }

  /** From the bottom up. The address tells which page is on top, as a browser's does. */
  draw(windows: DrawnWindow[], path: string): Promise<void> {
    return this.page.evaluate(drawWindows, { windows, path })
  }

  showToast(text: string): Promise<void> {
    return this.page.evaluate((text) => {
      const toast = document.querySelector('.toast') ?? document.body.appendChild(document.createElement('div'))
      toast.className = 'toast'
      toast.textContent = text
    }, text)
  }

  hideToast(): Promise<void> {
    return this.page.evaluate(() => document.querySelector('.toast')?.remove())
  }

  offer(choices: string[]): Promise<void> {
    return this.page.evaluate((choices) => {
      const { tellRig } = window as unknown as { tellRig: (id: string, text: string) => void }
      const sheet = document.body.appendChild(document.createElement('div'))
      sheet.className = 'sheet'
      sheet.append(...choices.map((text, choice) => {
        const button = document.createElement('button')
        button.textContent = text
        button.onclick = () => {
          sheet.remove()
          tellRig('', JSON.stringify({ choice }))
        }
        return button
      }))
    }, choices)
  }
}

function drawWindows({ windows, path }: { windows: DrawnWindow[], path: string }): void {
  const { tellRig } = window as unknown as { tellRig: (id: string, text: string) => void }

  function bar(kind: string, texts: readonly string[], tapped: (index: number) => NativeTap): HTMLElement {
    const bar = document.createElement('div')
    bar.className = `bar ${kind}`
    bar.append(...texts.map((text, index) => {
      const button = document.createElement('button')
      button.textContent = text
      button.onclick = () => tellRig('', JSON.stringify(tapped(index)))
      return button
    }))
    return bar
  }

  const topBefore = document.querySelector('.top')
  // A closed window may still be in the document, though it is no longer among `windows`.
  document.querySelectorAll('.window').forEach(place => place.classList.remove('shown', 'top'))
  history.replaceState(null, '', `#/${path}`)
  for (const [order, { id, isShown, takesKeys, background, title, buttons, tabs }] of windows.entries()) {
    const place = document.getElementById(`window-${id}`)
    if (!place)
      continue
    const bars = JSON.stringify([title, buttons, tabs])
    if (place.dataset.bars !== bars) {
      place.dataset.bars = bars
      place.querySelectorAll('.bar').forEach(bar => bar.remove())
      if (title !== undefined) {
        const head = bar('title', buttons, button => ({ button, of: id }))
        const words = document.createElement('h1')
        words.textContent = title
        head.prepend(words)
        place.prepend(head)
      }
      if (tabs.length)
        place.append(bar('tabs', tabs, tab => ({ tab })))
    }
    const isTop = order === windows.length - 1
    if (isTop && place !== topBefore) {
      place.querySelector('iframe')!.contentWindow!.focus()
      topBefore?.classList.remove('keyed')
      if (takesKeys)
        place.classList.add('keyed')
    }
    place.classList.toggle('top', isTop)
    place.classList.toggle('shown', isShown)
    Object.assign(place.style, { zIndex: order, background })
  }
}
