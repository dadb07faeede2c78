import type { Standing, TradeActionKind } from './actions'
import type { Write } from '@/composables/useWrite'
import { storedAs } from '@/composables/useWrite'
import { getActionByCode, STATES } from './actions'

/** What an action looks for when its answer is lost: the stored bill, if that shows that it was done. */
export function asDone<B extends Standing>({ isDone }: Pick<TradeActionKind, 'isDone'>, read: () => Promise<B | null | undefined>) {
  return storedAs(read, stored => isDone?.(stored))
}

/** How a bill that is sent whole tells that it has arrived: by the state that the action leads to, or a new one by being there. */
export function arrivalOf<B extends Standing>(bill: Standing, actionKind: number, read: () => Promise<B | null | undefined>): Pick<Write<B>, 'landed' | 'replaces'> {
  const { isDone } = getActionByCode(actionKind) ?? {}
  if (isDone && !isDone(bill))
    return { landed: storedAs(read, isDone) }
  return { landed: Number(bill.billState) === STATES.DRAFT.code ? read : undefined, replaces: true }
}
