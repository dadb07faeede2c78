import type { Context } from 'hono'
import type { Fields } from './nothing'
import { fieldsOf, withNulls, withoutNulls } from './nothing'

/** What every call answers. `success` alone tells whether it worked. */
export interface Envelope<Result = unknown> {
  code: string
  message: string
  result: Result
  success: boolean
}

/** The login has ended: codes that start with "4A" lead the app to its login page. */
export const LOGIN_ENDED = '4A01'

/** What a business rule has to say about a request. */
export interface Finding {
  handleFlag: boolean
  handleMsg: string
  handleTitle: string
  /** The user can't choose to go on. */
  isBlockEx: boolean
}

export function finding(handleMsg: string, { title = '', blocks = false } = {}): Finding {
  return { handleFlag: false, handleMsg, handleTitle: title, isBlockEx: blocks }
}

/**
 * Thrown by a handler to refuse a request with a text for the user. With findings as its `result`
 * it is a warning: the app offers to repeat the request with `ignoreError`, unless one of them blocks.
 */
export class Refusal extends Error {
  constructor(message: string, readonly code = '5001', readonly result: unknown = null) {
    super(message)
  }
}

/** Answers `result`, with null for each of `fields` that a record in it lacks. By default `fields` are those that occur in `result` itself. */
export function answer(c: Context, result: unknown = null, fields: Fields = fieldsOf([result])): Response {
  return c.json<Envelope>({ code: '0000', message: '', result: withNulls(result, fields), success: true })
}

/** The body of a request; a call without one counts as an empty record. */
export async function bodyOf<Body>(c: Context): Promise<Body> {
  const text = await c.req.text()
  try {
    return withoutNulls(JSON.parse(text || '{}')) as Body
  }
  catch {
    throw new Refusal('请求内容不是有效的 JSON')
  }
}

/**
 * Every error of a handler ends here. A refusal is an ordinary answer. Anything else is a fault of the
 * back end: it is printed, and its status makes the app show it even for calls that hide refusals.
 */
export function failed(error: Error, c: Context): Response {
  if (error instanceof Refusal)
    return c.json<Envelope>({ code: error.code, message: error.message, result: error.result, success: false })
  console.error(`${c.req.method} ${c.req.path}`, error)
  return c.json<Envelope>({ code: '5000', message: `服务异常：${error.message}`, result: null, success: false }, 500)
}

export function unknownCall(c: Context): Response {
  return c.json<Envelope>({ code: '4004', message: `没有这个接口：${c.req.method} ${c.req.path}`, result: null, success: false }, 404)
}
