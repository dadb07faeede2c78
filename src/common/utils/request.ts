import type { HostKey } from '../config/env'
import type { MessageRecord } from './plugin'
import { systemInfo } from '@/platform/system'
import { ENV } from '../config/constants'
import { ENDPOINTS } from '../config/env'
import { getTenantId, getToken, loginNumber, removeToken } from './auth'
import { requireLogin, topRoute } from './navigation'
import { announce } from './news'
import { withoutNulls } from './nulls'
import { showMessage } from './plugin'
import { storage } from './storage'
import { getStamp } from './timer'

export const MANAGE_HOST = 'manageUrl'

const WARNING_LOG = 'anno/realm/record/log/warn'

/** The envelope of every answer. */
export interface ApiResponse<T = unknown> {
  code: string
  message: string
  result: T
  success: boolean
}

/** A rule that the server checked before it acted. */
export interface Finding {
  handleFlag?: boolean
  handleMsg?: string
  handleTitle?: string
  isBlockEx?: boolean
}

export interface Order {
  column: string
  asc: boolean
}

export interface PageQuery<Filter = Record<string, unknown>> {
  data: Filter
  page: { current: number, size: number, total?: number, orders?: Order[] }
}

export interface Page<T> {
  records: T[]
  total: number
  pages: number
  current?: number
  size?: number
}

export interface RequestOptions {
  url: string
  method?: string
  data?: object | string
  headers?: Record<string, string>
  host?: HostKey
  timeout?: number
  responseType?: 'text' | 'arraybuffer'
  /** True: a refusal is resolved like a result. For a caller that judges the envelope itself. */
  resolvesRefusal?: boolean
  /** Title of the message page for a failure of this call. */
  errorTitle?: string
  /** True: resolve with the whole envelope. */
  isTransformResponse?: boolean
  /** False: neither a failed status nor a missing answer opens the message page. */
  errorMessageMode?: boolean
  /** True: fields that are null stay in the answer. Otherwise they are left out. */
  keepsNulls?: boolean
  /** Sent in place of the current tenant's id, to ask about one that the user has not entered yet. */
  tenantId?: string
}

export type FailureKind
  /** The server has said no, and has not acted. */
  = | 'refusal'
    /** No answer, or none that tells what the back end has decided: it may have acted all the same. */
    | 'silence'
    /** The app itself has cancelled the request, or the login has changed since it was sent: nobody waits for the answer any more. */
    | 'calledOff'

const failures = new WeakMap<object, { kind: FailureKind, message?: MessageRecord }>()

/** How a request has failed, by the `reason` that it was rejected with; undefined for any other error. */
export function failureKind(reason: unknown): FailureKind | undefined {
  return failures.get(reason as object)?.kind
}

/**
 * Stops the message that a failed request would show, for a caller that first finds out whether the server has acted.
 * Must be called before the caller waits for anything else. Returns a function that shows the message after all.
 */
export function holdMessage(reason: unknown): () => void {
  const failure = failures.get(reason as object)
  const message = failure?.message
  if (failure)
    failure.message = undefined
  return () => message && showMessage(message)
}

/** Reads a record that may not exist: if the server refuses, the result is undefined, and no message is shown. */
export async function ifKnown<T>(read: () => Promise<T>): Promise<T | undefined> {
  try {
    return await read()
  }
  catch (failure) {
    if (failureKind(failure) !== 'refusal')
      throw failure
    holdMessage(failure)
  }
}

let collected: { abort: () => void }[] | undefined

/** Runs `send`, and tells how to cancel the requests that it has sent before it returned: those and no others. */
export function cancellable<Result>(send: () => Result): { result: Result, cancel: () => void } {
  const outer = collected
  const tasks: { abort: () => void }[] = collected = []
  try {
    return { result: send(), cancel: () => tasks.forEach(task => task.abort()) }
  }
  finally {
    collected = outer
  }
}

let isQuiet = false

/** Runs `send`. The requests that it has sent before it returned show no failure, unless they ask to. */
export function quietly<Result>(send: () => Result): Result {
  const outer = isQuiet
  isQuiet = true
  try {
    return send()
  }
  finally {
    isQuiet = outer
  }
}

export function endpoint(host: HostKey): string {
  const set = ENDPOINTS[storage.get<string>('env', false, false) || ENV] ?? ENDPOINTS[ENV]
  return set[host]
}

export function getHttpHeaders(tenantId = getTenantId() ?? ''): Record<string, string> {
  const device = systemInfo()
  return {
    'X-Access-Token': storage.get<string>('token', false, false) ?? '',
    'X-Platform-Id': 'T-QOMS',
    'X-Platform-Type': 'APP',
    'X-Tenant-Id': tenantId,
    'X-Timestamp': String(getStamp()),
    'X-Client-Info': encodeURIComponent(JSON.stringify({ ...device, referer: topRoute() })),
    'X-Source-Invoke-ID': String(getStamp()),
    'X-Version': device.appVersion ?? '',
  }
}

function address(host: HostKey, url: string): string {
  const separator = url.indexOf('?') > 0 ? '&' : '?'
  const path = `${url}${separator}_t=${getStamp()}`
  return endpoint(host) + (path.startsWith('/') ? path : `/${path}`)
}

function isRecord(body: unknown): body is ApiResponse {
  return typeof body === 'object' && body !== null && !(body instanceof ArrayBuffer)
}

/** Whether the back end itself has decided. A proxy may answer in its place, and after a fault nobody knows how far the server got. */
function isVerdict(statusCode: number, body: unknown): boolean {
  return statusCode < 500 && isRecord(body) && typeof body.success === 'boolean'
}

/** A success can still carry findings that stop the action. */
function isStopped(result: unknown): boolean {
  const handles = (result as { handles?: Finding[] } | null)?.handles
  return Array.isArray(handles) && handles.length > 0 && !handles[0]?.handleFlag
}

function isLoginCall(url: string): boolean {
  return url.includes('login') || url.includes('init')
}

/** Sends a request to the back end. By default it resolves with the `result` of the answer, and a failure opens the message page. */
export function request<T = unknown>(options: RequestOptions): Promise<T> {
  const {
    url = '',
    method = 'GET',
    data = {},
    headers = {},
    host = 'baseUrl',
    timeout = 60000,
    responseType = 'text',
    resolvesRefusal = false,
    errorTitle = '',
    isTransformResponse = false,
    errorMessageMode = !isQuiet,
    keepsNulls = false,
    tenantId,
  } = options
  const showsRefusal = !isQuiet
  const isWarningLog = url.includes(WARNING_LOG)
  const asker = loginNumber()

  return new Promise<T>((resolve, reject) => {
    const take = (body: ApiResponse) => resolve((isTransformResponse ? body : body.result) as T)

    let isCalledOff = false

    function fail(kind: FailureKind, reason: object, message?: MessageRecord) {
      failures.set(reason, { kind, message })
      reject(reason)
      // Later, so that the caller can still hold the message back.
      setTimeout(() => holdMessage(reason)())
    }

    function answered({ statusCode, data: received, ...rest }: UniApp.RequestSuccessCallbackResult) {
      uni.stopPullDownRefresh()
      if (isWarningLog)
        return
      if (asker !== loginNumber())
        return fail('calledOff', { errMsg: 'request:fail abort' })
      const body = isRecord(received) && !keepsNulls ? { ...received, result: withoutNulls(received.result) } : received
      const refuse = (reason: object, isShown: boolean) => fail(
        isVerdict(statusCode, body) ? 'refusal' : 'silence',
        reason,
        isShown ? { errorTitle, url, ...(isRecord(body) ? body : {}), answer: reason } : undefined,
      )
      if (responseType === 'arraybuffer' && statusCode === 200 && body instanceof ArrayBuffer)
        return resolve(body as T)
      if (statusCode !== 200 || !isRecord(body))
        return refuse({ statusCode, data: body, ...rest }, errorMessageMode)
      if (resolvesRefusal || (body.success && !isStopped(body.result)))
        return take(body)
      if (!body.success && String(body.code).startsWith('4A')) {
        const hasEnded = Boolean(getToken())
        removeToken()
        requireLogin()
        if (!isLoginCall(url)) {
          // The caller waits for ever, so its loading mask is taken off here.
          uni.hideLoading()
          // Only the first such answer is announced: a page that was about to open still sends requests after the login has ended.
          if (hasEnded)
            announce('loginEnded', body)
          return
        }
      }
      refuse(body, showsRefusal)
    }

    function unanswered(failure: UniApp.GeneralCallbackResult) {
      if (isCalledOff || asker !== loginNumber())
        return fail('calledOff', { errMsg: 'request:fail abort' })
      uni.stopPullDownRefresh()
      if (!isWarningLog)
        fail('silence', failure, errorMessageMode ? { ...failure, answer: failure } : undefined)
    }

    // The platform hands out the task only to callers that bring callbacks.
    const task = uni.request({
      url: address(host, url),
      method: method.toUpperCase() as UniApp.RequestOptions['method'],
      data,
      header: { ...headers, ...getHttpHeaders(tenantId) },
      timeout,
      responseType,
      success: answered,
      fail: unanswered,
    })
    collected?.push({
      abort() {
        isCalledOff = true
        task.abort()
      },
    })
  })
}
