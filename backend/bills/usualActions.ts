import type { Right } from '../system/rights'
import type { Action, Stored } from './billType'
import { mapValues } from 'es-toolkit'
import { APPROVED, CANCELLED, DRAFT, EFFECTIVE, REVERSAL, REVERSED, SAVED } from './states'

/** Codes of the actions, as the app sends them and shows their buttons by them. */
export const ACTION = {
  new: 10,
  copy: 13,
  save: 20,
  park: 33,
  cancel: 35,
  active: 42,
  inactive: 44,
  reverse: 46,
  approve: 50,
  unapprove: 52,
  verify: 55,
  print: 65,
  read: 91,
  /** Takes the place of `active` where a bill is settled when it takes effect. */
  settleAndActivate: 94,
  settle: 102,
} as const

const STORED_STATES = [SAVED, APPROVED, EFFECTIVE, REVERSED, REVERSAL, CANCELLED]

/** The actions that most types share: a type picks some and adds its own. The names of its rights begin with `rights`, such as `bill:sale`. */
export function usualActions<B extends Stored>(rights: string, examine: Right = `${rights}:save`) {
  const [query, save] = [`${rights}:query`, `${rights}:save`]
  const action = (action: Action<Stored>) => action as Action<B>
  const to = (billState: number) => ({ billState })
  return {
    new: action({ code: ACTION.new, name: '新增', right: save, isHarmless: true }),
    copy: action({ code: ACTION.copy, name: '复制', right: save, from: STORED_STATES, isHarmless: true }),
    // An effective bill can't be saved, but by this grant the app knows whether to open the edit page once its effect is taken back.
    save: action({ code: ACTION.save, name: '保存', right: save, from: [DRAFT, SAVED, EFFECTIVE] }),
    park: action({ code: ACTION.park, name: '暂存', right: save, from: [DRAFT] }),
    cancel: action({ code: ACTION.cancel, name: '作废', right: save, from: [SAVED, APPROVED], changes: to(CANCELLED) }),
    active: action({ code: ACTION.active, name: '生效', right: save, from: [DRAFT, SAVED, APPROVED], changes: to(EFFECTIVE), isChecked: true }),
    inactive: action({ code: ACTION.inactive, name: '取消生效', right: examine, from: [EFFECTIVE], changes: to(SAVED) }),
    red: action({ code: ACTION.reverse, name: '红冲', right: examine, from: [EFFECTIVE], changes: to(REVERSED) }),
    approve: action({ code: ACTION.approve, name: '审核', right: examine, from: [DRAFT, SAVED], changes: to(APPROVED), isChecked: true }),
    unapprove: action({ code: ACTION.unapprove, name: '取消审核', right: examine, from: [APPROVED], changes: to(SAVED) }),
    verify: action({ code: ACTION.verify, name: '对单确认', right: save, from: [SAVED, APPROVED, EFFECTIVE], changes: { verifyState: 1 } }),
    unverify: action({ code: ACTION.verify, name: '取消对单', right: save, from: [SAVED, APPROVED, EFFECTIVE], changes: { verifyState: 0 } }),
    print: action({ code: ACTION.print, name: '打印', right: query, from: STORED_STATES, isHarmless: true }),
    read: action({ code: ACTION.read, name: '查看', right: query, isHarmless: true }),
  }
}

export function withoutPaths<B extends Stored>(actions: Record<string, Action<B>>): Record<string, Action<B>> {
  return mapValues(actions, action => ({ ...action, hasNoPath: true }))
}
