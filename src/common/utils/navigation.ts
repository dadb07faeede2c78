import { delay } from 'es-toolkit'
import registry from '@/pages.json'
import { underToast } from '@/platform/back-press'
import { leadTo } from '@/platform/browser'
import { keepPageBelow } from '@/platform/page-below'
import { addressedPage, fetchPage, isPageAtHand } from '@/platform/page-files'
import { holdPopGesture, popGestureOver } from '@/platform/pop-gesture'
import { isWeb } from '@/platform/system'
import { announce } from './news'
import { holdTaps, holdTapsFromNow } from './taps'

/** Fields of the platform's own page-stack calls (an animation, listeners for the opened page). */
export type StackOptions = Partial<Omit<UniApp.NavigateToOptions, 'url'>>
export type BackOptions = Partial<Omit<UniApp.NavigateBackOptions, 'delta'>>

const HOME = '/pages/home/index'
const LOGIN = '/pages/system/login/login'
const MODAL = 'pages/modal'
const MESSAGE = 'pages/message'

/** A change that the platform has accepted shows in the stack a little later; a page that loads slowly, much later. */
const BACK_PATIENCE = 1000
const OPEN_PATIENCE = 5000
/** A slow phone answers late, once the page has its web view: that is no failure. */
const ANSWER_PATIENCE = 15_000
const POLL = 10
/** A page that takes longer to fetch does so under a loading mask. */
const UNNOTICED = 300

const registered = new Set(registry.pages.map(page => page.path))
const tabs = new Set(registry.tabBar.list.map(item => item.pagePath))

/** Written out: a production web build only holds the platform calls that it finds by name. */
const OPENERS = {
  navigateTo: (options: UniApp.NavigateToOptions) => uni.navigateTo(options),
  redirectTo: (options: UniApp.RedirectToOptions) => uni.redirectTo(options),
  reLaunch: (options: UniApp.ReLaunchOptions) => uni.reLaunch(options),
  switchTab: (options: UniApp.SwitchTabOptions) => uni.switchTab(options),
}

type Opener = keyof typeof OPENERS

let queue: Promise<unknown> = Promise.resolve()

/**
 * Two calls at once would lose one of them: the platform forgets an open while it goes back, and
 * of two opens only the last survives. So each call waits until the stack has taken the one before.
 */
function enqueue<Answer>(step: () => Promise<Answer>): Promise<Answer | void> {
  holdTaps()
  // One step that fails must not hold up all the later ones.
  const done = queue.then(popGestureOver).then(step).catch(failure => console.error('page stack', failure))
  queue = done
  return done
}

async function until(isDone: () => boolean, patience: number): Promise<void> {
  const asked = Date.now()
  while (!isDone() && Date.now() - asked < patience)
    await delay(POLL)
}

interface Outcome<Result> {
  success?: (result: Result) => void
  fail?: (failure: unknown) => void
}

/**
 * Makes a call and tells whether the platform has taken it. While a page waits for its web view,
 * a phone drops further calls without a word: so silence counts as a failure.
 */
function ask<Result>(call: (outcome: Required<Outcome<Result>>) => void, { success, fail }: Outcome<Result>): Promise<boolean> {
  return new Promise((resolve) => {
    const silence = setTimeout(refuse, ANSWER_PATIENCE, { errMsg: 'no answer' })
    function refuse(failure: unknown) {
      clearTimeout(silence)
      resolve(false)
      fail?.(failure)
    }
    function accept(result: Result) {
      clearTimeout(silence)
      resolve(true)
      success?.(result)
    }
    call({ success: accept, fail: refuse })
  })
}

async function fetchUnderMask(route: string): Promise<boolean> {
  let isMasked = false
  const timer = setTimeout(() => {
    isMasked = true
    uni.showLoading({ title: '加载中', mask: true })
  }, UNNOTICED)
  const isFetched = await fetchPage(route)
  clearTimeout(timer)
  if (isMasked)
    uni.hideLoading()
  return isFetched
}

/**
 * Waits until the page of a typed address is in the stack. A browser shows the address at once, but
 * its page comes only when it has been fetched: above whatever has been opened meanwhile.
 */
async function addressStands(): Promise<void> {
  const route = addressedPage()
  if (registered.has(route) && !isPageAtHand(route) && await fetchPage(route))
    await until(() => isOpen(route), BACK_PATIENCE)
}

async function open(opener: Opener, url: string, options: StackOptions = {}): Promise<void> {
  await addressStands()
  const route = routeOf(url)
  if (registered.has(route) && !isPageAtHand(route) && !await fetchUnderMask(route)) {
    const failure = { errMsg: `${opener}:fail no network` }
    // The message is a page as well, and can't tell that it is missing.
    if (route !== MESSAGE)
      announce('pageUnreachable', failure)
    options.fail?.(failure)
    return
  }

  const before = getCurrentPages()
  const releasePopGesture = holdPopGesture(topPage())
  const isOpened = await ask(outcome => OPENERS[opener]({ url, ...options, ...outcome }), {
    success: options.success,
    fail(failure) {
      console.error(`${opener} fail`, url, failure)
      options.fail?.(failure)
    },
  })
  releasePopGesture()
  // A browser answers before the page is in the stack. That may be empty meanwhile, or first get a tab that was left at once.
  // A phone answers only when the page has slid in: the back key may have closed it by then. A tab may have been there before.
  if (isOpened && isWeb() && opener !== 'switchTab')
    await until(() => getCurrentPages().some(page => page.route === route && !before.includes(page)), OPEN_PATIENCE)
}

function routeOf(url: string): string {
  return url.replace(/^\//, '').replace(/\?.*$/, '')
}

function topPage() {
  return getCurrentPages().at(-1)
}

type StackPage = NonNullable<ReturnType<typeof topPage>>

/** Pages that the way back skips (`passOver`), such as those on which a bill was made that is saved by now. */
const spent = new WeakSet<StackPage>()

/** The path of the page on top, without a leading slash; nothing before the first page. */
export function topRoute(): string | undefined {
  return topPage()?.route
}

export function isOpen(url: string): boolean {
  return getCurrentPages().some(({ route }) => route === routeOf(url))
}

/** How many levels to go back from the top page to the nearest one of that route; 0 when there is none below. */
export function levelsTo(route = ''): number {
  const below = getCurrentPages().slice(0, -1).map(page => page.route)
  return below.includes(route) ? below.length - below.lastIndexOf(route) : 0
}

/** How many pages lie above the first one. */
export function levelsToFirst(): number {
  return getCurrentPages().length - 1
}

/** Whether a path that has come from outside the app's code leads to one of its pages. */
export function canOpen(path: string): boolean {
  return registered.has(routeOf(path))
}

/** The dialog and the message: see-through pages, which lie over the one that the user works on. */
export function isDialogPage(route = ''): boolean {
  return route === MODAL || route === MESSAGE
}

export function isTabPage(route = topRoute()): boolean {
  return tabs.has(route ?? '')
}

/** A finger that taps twice means one page. */
const DOUBLE_TAP = 500
let lastOpened = { url: '', at: 0 }

export function navigateTo(url = '', options?: StackOptions): Promise<void> {
  if (url === lastOpened.url && Date.now() - lastOpened.at < DOUBLE_TAP)
    return Promise.resolve()
  // On a slow phone the second tap is only heard once the page stands.
  const opened = lastOpened = { url, at: Infinity }
  // Opened from a dialog, the page takes the dialog's place.
  return enqueue(() => open(topRoute() === MODAL ? 'redirectTo' : 'navigateTo', url, options))
    .finally(() => opened.at = Date.now())
}

/** Lays a see-through page over whatever is on top, a dialog included. */
export function openAbove(url: string, options?: StackOptions): Promise<void> {
  return enqueue(() => {
    holdTapsFromNow()
    keepPageBelow(url)
    return open('navigateTo', url, options)
  })
}

/** Closes one certain page, and tells whether it could. Does nothing while another one lies above it. */
export function closePage(page: ReturnType<typeof topPage>): Promise<boolean | void> {
  return enqueue(async () => {
    const isOnTop = topPage() === page
    if (isOnTop)
      await back(1, {})
    return isOnTop
  })
}

export function redirectTo(url = '', options?: StackOptions): Promise<void> {
  return enqueue(() => open('redirectTo', url, options))
}

export function reLaunch(url = '', options?: StackOptions): Promise<void> {
  return enqueue(() => open('reLaunch', url, options))
}

export function switchTab(url = '', options?: StackOptions): Promise<void> {
  return enqueue(() => open('switchTab', url, options))
}

export function goBack(delta = 1, options: BackOptions = {}): Promise<void> {
  lastOpened.url = ''
  return enqueue(() => back(delta, options))
}

async function back(delta: number, options: BackOptions): Promise<void> {
  const pages = getCurrentPages()
  // A page that was opened by its address has nothing below it.
  if (pages.length < 2)
    return isTabPage() ? undefined : open('reLaunch', HOME)

  const leaving = topPage()
  let target = Math.max(pages.length - 1 - delta, 0)
  while (target && spent.has(pages[target]))
    target--
  const isTaken = await ask(outcome => underToast(() => uni.navigateBack({ ...options, delta: pages.length - 1 - target, ...outcome })), options)
  if (isTaken)
    await until(() => topPage() !== leaving, BACK_PATIENCE)
}

/** Whether the user comes back to that page as another one closes. */
export function isBackOn(page: StackPage): Promise<boolean> {
  const isInFront = () => getCurrentPages().filter(({ route }) => !isDialogPage(route)).at(-1) === page
  return queue.then(() => until(isInFront, BACK_PATIENCE)).then(isInFront)
}

/** From that page the way back leads down so many levels, whichever gesture begins it. */
export function passOver(page: StackPage | undefined, levels: number): void {
  const pages = getCurrentPages()
  const place = page ? pages.indexOf(page) : -1
  pages.slice(Math.max(place - levels + 1, 0), Math.max(place, 0)).forEach(between => spent.add(between))
}

/** Goes back further if the page that comes up is to be skipped: a swipe or a browser's back button closes only the one above it. */
export function leaveSpent(page: StackPage): void {
  if (!spent.has(page))
    return
  enqueue(async () => {
    await until(() => topPage() === page, BACK_PATIENCE)
    if (topPage() === page)
      await back(1, { animationType: 'none' })
  })
}

/** The caller encodes an address that holds characters with a meaning in a query; the page gets it decoded. */
export function toWebview(src = ''): Promise<void> {
  leadTo(src)
  return navigateTo(`/pages/webview?src=${src}`)
}

export function toLogin(): Promise<void> {
  return reLaunch(LOGIN)
}

/** Leaves a login page alone that stands already: it may be in use, and a message above it is still to be read. */
export function requireLogin(): Promise<void> {
  return enqueue(async () => {
    if (getCurrentPages().filter(({ route }) => !isDialogPage(route)).at(-1)?.route !== routeOf(LOGIN))
      await open('reLaunch', LOGIN)
  })
}
