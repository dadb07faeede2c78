import { Buffer } from 'node:buffer'
import { EventEmitter } from 'node:events'
import { beforeEach } from 'vitest'

/**
 * The platform for unit tests: a device without network, login or pages. Every test begins with a
 * fresh one, and tells it what to answer.
 */

interface Answer {
  statusCode: number
  data: unknown
}

interface Callbacks<Result = unknown> {
  success?: (result: Result) => void
  fail?: (failure: { errMsg: string }) => void
  complete?: (result: Result | { errMsg: string }) => void
}

interface FakePage {
  route: string
  $page: { fullPath: string, meta: object }
}

function offline(): never {
  throw new Error('no network')
}

function freshDevice() {
  return {
    toasts: [] as string[],
    /** The title of the loading mask, while one is shown. */
    loading: undefined as string | undefined,
    pages: [] as FakePage[],
    requests: [] as UniApp.RequestOptions[],
    uploads: [] as UniApp.UploadFileOption[],
    /** What the back end answers; to throw means that no answer comes. */
    onRequest: offline as (request: UniApp.RequestOptions) => Answer | Promise<Answer>,
    onUpload: offline as (upload: UniApp.UploadFileOption) => Answer | Promise<Answer>,
  }
}

export const device = freshDevice()

/** The answer to a call that succeeds. */
export function accepted(result?: unknown): Answer {
  return { statusCode: 200, data: { code: '200', message: '', success: true, result } }
}

/** The answer to a call that the server refuses. */
export function refused(message: string, fields: { code?: string, result?: unknown } = {}): Answer {
  return { statusCode: 200, data: { code: '500', message, success: false, result: null, ...fields } }
}

interface Back { ask: (path: string, body?: unknown) => Promise<unknown> }

/** Lets a back end answer: `device.onRequest = answeredBy(client)`. */
export function answeredBy(client: Back): typeof device.onRequest {
  return async ({ url, method, data }) => {
    const path = url.replace(/^.*\/api\/v1\/biz\/*/, '')
    const query = new URLSearchParams(data as Record<string, string>)
    return { statusCode: 200, data: await (method === 'POST' ? client.ask(path, data ?? {}) : client.ask(`${path}&${query}`)) }
  }
}

export function page(url: string): FakePage {
  return { route: url.replace(/^\//, '').replace(/\?.*/, ''), $page: { fullPath: url, meta: {} } }
}

const storage = new Map<string, string>()
const bus = new EventEmitter().setMaxListeners(0)
const browser = new EventTarget()

function exchange<Options extends object>(
  call: string,
  options: Options & Callbacks<Answer>,
  answer: (options: Options) => Answer | Promise<Answer>,
) {
  const { success, fail, complete } = options
  let abort = () => {}
  const aborted = new Promise<never>((_, reject) => {
    abort = () => reject(new Error('abort'))
  })
  const outcome = Promise.race([aborted, Promise.resolve(options).then(answer)])
    .catch((error: Error) => Promise.reject({ errMsg: `${call}:fail ${error.message}` })) // eslint-disable-line prefer-promise-reject-errors -- as the platform does

  // Like the platform: a promise for a call without callbacks, else the task.
  if (!success && !fail && !complete)
    return outcome
  outcome.then(
    (result) => {
      success?.(result)
      complete?.(result)
    },
    (failure) => {
      fail?.(failure)
      complete?.(failure)
    },
  )
  return { abort }
}

function stackCall(change: (pages: FakePage[], url: string) => FakePage[]) {
  return ({ url = '', success, complete }: { url?: string } & Callbacks) => {
    device.pages = change(device.pages, url)
    success?.({ errMsg: 'ok' })
    complete?.({ errMsg: 'ok' })
  }
}

const platform = {
  getStorageSync(key: string): unknown {
    const text = storage.get(key)
    return text === undefined ? '' : JSON.parse(text).data
  },
  setStorageSync: (key: string, data: unknown) => void storage.set(key, JSON.stringify({ data })),
  removeStorageSync: (key: string) => void storage.delete(key),

  $on: (event: string, listener: (...args: unknown[]) => void) => void bus.on(event, listener),
  $once: (event: string, listener: (...args: unknown[]) => void) => void bus.once(event, listener),
  $emit: (event: string, ...args: unknown[]) => void bus.emit(event, ...args),
  $off: (event?: string, listener?: (...args: unknown[]) => void) =>
    void (event && listener ? bus.off(event, listener) : bus.removeAllListeners(event)),

  showToast: ({ title = '' }: UniApp.ShowToastOptions) => void device.toasts.push(title),
  showLoading: ({ title }: UniApp.ShowLoadingOptions) => void (device.loading = title),
  hideLoading: () => void (device.loading = undefined),

  request(options: UniApp.RequestOptions) {
    device.requests.push(options)
    return exchange('request', options as Callbacks<Answer>, () => device.onRequest(options))
  },
  uploadFile(options: UniApp.UploadFileOption) {
    device.uploads.push(options)
    return exchange('uploadFile', options as Callbacks<Answer>, () => device.onUpload(options))
  },

  preloadPage: stackCall(pages => pages),
  navigateTo: stackCall((pages, url) => [...pages, page(url)]),
  redirectTo: stackCall((pages, url) => [...pages.slice(0, -1), page(url)]),
  reLaunch: stackCall((_, url) => [page(url)]),
  switchTab: stackCall((_, url) => [page(url)]),
  navigateBack({ delta = 1, ...callbacks }: { delta?: number } & Callbacks) {
    stackCall(pages => pages.slice(0, -delta))(callbacks)
  },

  getSystemInfoSync: () => ({ platform: 'android', appVersion: '1.0.0', model: 'test' }),
  arrayBufferToBase64: (bytes: ArrayBuffer) => Buffer.from(bytes).toString('base64'),
  stopPullDownRefresh() {},
  setTabBarItem() {},
  addInterceptor() {},
  removeInterceptor() {},
}

const tabStorage = new Map<string, string>()

Object.assign(globalThis, {
  uni: platform,
  getCurrentPages: () => device.pages,
  addEventListener: browser.addEventListener.bind(browser),
})
// Newer versions of Node have one of their own, which can't be assigned.
Object.defineProperty(globalThis, 'sessionStorage', {
  configurable: true,
  value: {
    getItem: (key: string) => tabStorage.get(key) ?? null,
    setItem: (key: string, text: string) => void tabStorage.set(key, text),
    removeItem: (key: string) => void tabStorage.delete(key),
  },
})

/** What another tab of the browser does to the storage that both share. Without a value it removes the key. */
export function writeInOtherTab(key: string, data?: unknown): void {
  if (data)
    uni.setStorageSync(key, { data, timestamp: 0, expire: 0 })
  else
    uni.removeStorageSync(key)
  browser.dispatchEvent(Object.assign(new Event('storage'), { key }))
}

beforeEach(() => {
  Object.assign(device, freshDevice())
  storage.clear()
  tabStorage.clear()
  // As if another tab had cleared the storage: the app forgets what it has kept of it in memory.
  browser.dispatchEvent(new Event('storage'))
})
