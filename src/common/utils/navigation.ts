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

/** Milliseconds to wait at most until an accepted change shows in the page stack: more for a new page, which may load slowly. */
const BACK_PATIENCE = 1000
const OPEN_PATIENCE = 5000
/** Milliseconds until a missing answer counts as a failure. A slow phone answers late, only once the page has its web view. */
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
 * Waits until the page of an address typed into the browser is in the stack. The page comes only once it has
 * been fetched, and would then cover one that the app has opened meanwhile.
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
    // The user is told on the message page, unless that is the page that can't be fetched.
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
  // A browser answers before the page is in the stack, so this waits for that very page: the stack may be empty meanwhile, or
  // first get a tab that was left at once. No wait on a phone, which answers only when the page has slid in: the back key may
  // have closed it by then. No wait for a tab either: its page may have been in the stack before.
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

/** Pages that are skipped when the user goes back (`passOver`), such as the form of a bill that has been saved since. */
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
  // A slow phone reports the second tap only once the page is open, so `DOUBLE_TAP` counts from then.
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

/** Whether the user comes back to `page` when the one above it closes. */
export function isBackOn(page: StackPage): Promise<boolean> {
  const isInFront = () => getCurrentPages().filter(({ route }) => !isDialogPage(route)).at(-1) === page
  return queue.then(() => until(isInFront, BACK_PATIENCE)).then(isInFront)
}

/** From now on, going back from `page` leads down `levels` levels, also by a swipe or a browser's back button. */
export function passOver(page: StackPage | undefined, levels: number): void {
  const pages = getCurrentPages()
  const place = page ? pages.indexOf(page) : -1
  pages.slice(Math.max(place - levels + 1, 0), Math.max(place, 0)).forEach(between => spent.add(between))
}

/** When a page comes to the front: goes back further if it is to be skipped. A swipe or a browser's back button closes only one page. */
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

/** Opens the login page, unless it is open already: the user may be typing there, or still have to read a message above it. */
export function requireLogin(): Promise<void> {
  return enqueue(async () => {
    if (getCurrentPages().filter(({ route }) => !isDialogPage(route)).at(-1)?.route !== routeOf(LOGIN))
      await open('reLaunch', LOGIN)
  })
}
