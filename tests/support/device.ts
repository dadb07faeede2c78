import type { Locator, Page } from '@playwright/test'

export interface Place {
  latitude: number
  longitude: number
}

export type TabName = '首页' | '应用' | '我的'

/**
 * What each build does in its own way. In both, all that the user sees and touches is in one browser
 * page: everything else is written with that page and its locators.
 */
export interface Device {
  /** Whatever the app has thrown or reported. A test that expects some empties the list. */
  readonly errors: string[]
  /** The page on top, without the one below that shows through under a dialog. */
  readonly top: Locator
  /** The system's title bar of that page. Many pages draw their own. */
  readonly title: Locator
  readonly tabs: Locator
  /** Takes the date at which the system's wheel stands. */
  readonly dateButton: Locator
  /** Opens a page as the app's own code would: parameters are encoded once. */
  open: (path: string) => Promise<void>
  /** Kills the app and starts it again. No page gets to tidy up. */
  restart: (path?: string) => Promise<void>
  pressBack: () => Promise<void>
  /** Waits until the app has had its answers and asks for nothing more. */
  settled: () => Promise<void>
  /** What the app has stored on the device, by its keys. */
  stored: () => Promise<Record<string, string>>
  /** In GCJ-02, as the app stores all places. */
  moveTo: (place: Place) => Promise<void>
  putAway: () => Promise<void>
}

const devices = new WeakMap<Page, Device>()

export const holdDevice = (page: Page, device: Device) => devices.set(page, device)
export const deviceOf = (page: Page) => devices.get(page)!
