import type { BillState } from './actions'
import type { Write } from '@/composables/useWrite'
import { storedAs } from '@/composables/useWrite'
import { getActionByCode, STATES } from './actions'

/** What tells of a stored bill how far it has come. */
export interface Standing {
  billState?: number
  verifyState?: number
  /** Of an order. */
  overStatus?: number
  /** Of a transfer: where its goods are. */
  dispatchState?: number
}

const RECEIVED = 30

type Outcome = (bill: Standing) => boolean

const is = ({ code }: BillState): Outcome => ({ billState }) => Number(billState) === code
const isNot = (state: BillState): Outcome => bill => !is(state)(bill)

/** By the end of its path, what an action leads to. */
const OUTCOMES: Partial<Record<string, Outcome>> = {
  'approve': is(STATES.CHECKED),
  'unapprove': isNot(STATES.CHECKED),
  'active': is(STATES.VALID),
  'inactive': isNot(STATES.VALID),
  'cancel': is(STATES.INVALID),
  'red': is(STATES.WRITEOFF),
  'verify': ({ verifyState }) => Number(verifyState) === 1,
  'unverify': ({ verifyState }) => Number(verifyState) !== 1,
  'send': is(STATES.VALID),
  'sendAndReceive': is(STATES.VALID),
  'cancel/send': isNot(STATES.VALID),
  'receive': ({ dispatchState }) => Number(dispatchState) === RECEIVED,
  'compare': is(STATES.COMPARE),
  'rescind/compare': isNot(STATES.COMPARE),
  'over': ({ overStatus }) => Number(overStatus) > 0,
  'not/over': ({ overStatus }) => !Number(overStatus),
}

const outcomeOf = (action: string) => OUTCOMES[action.replace(/^\//, '')]

export const isDone = (action: string, bill: Standing) => outcomeOf(action)?.(bill) ?? false

/** How a bill that is sent whole tells that it has arrived: by the state that the action leads to, or a new one by being there. */
export function arrivalOf<B extends Standing>(bill: Standing, actionKind: number, read: () => Promise<B | null | undefined>): Pick<Write<B>, 'landed' | 'replaces'> {
  const action = getActionByCode(actionKind)?.subUrl ?? ''
  if (outcomeOf(action) && !isDone(action, bill))
    return { landed: storedAs(read, stored => isDone(action, stored)) }
  return { landed: Number(bill.billState) === STATES.DRAFT.code ? read : undefined, replaces: true }
}
