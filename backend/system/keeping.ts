import type { Context } from 'hono'
import type { Finding } from '../kit/envelope'
import type { Right } from './rights'
import type { Session } from './session'
import { now } from '../kit/dates'
import { Refusal } from '../kit/envelope'
import { checkRight, rightsOf } from './session'

/** What the routes that change master records have in common. */

export const holds = (c: Context<Session>, ...rights: Right[]) => rightsOf(c.var.member).some(right => rights.includes(right))

/** Like `requireRight`, but inside a handler, where it is known whether a record is added or changed: each needs a right of its own. */
export function demand(c: Context<Session>, ...rights: Right[]): void {
  checkRight(c.var.member, ...rights)
}

interface Trail {
  createName?: string
  createTime?: string
}

/** Who made the record, and who changes it now. */
export function trailOf(c: Context<Session>, known?: Trail) {
  const { name } = c.var.user
  const time = now()
  return { createName: known?.createName ?? name, createTime: known?.createTime ?? time, updateName: name, updateTime: time }
}

let proposals = 0

/** A number that no record has, and that no other open form has been given. */
export function proposedCode(prefix: string, rows: { code: string }[]): string {
  const code = `${prefix}${5001 + proposals++}`
  return rows.some(row => row.code === code) ? proposedCode(prefix, rows) : code
}

export function refuseUsedCode({ id, code }: { id?: string, code?: string }, rows: { id: string, code: string }[]): void {
  if (rows.some(row => row.code === code && row.id !== id))
    throw new Refusal(`编号“${code}”已存在`)
}

/** The answer for one of several records: that it is done, or why not. */
export function outcome(objection: string | false | undefined, done: string): Pick<Finding, 'handleFlag' | 'handleMsg'> {
  return { handleFlag: !objection, handleMsg: objection || done }
}
