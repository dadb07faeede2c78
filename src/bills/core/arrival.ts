import type { Standing, TradeActionKind } from './actions'
import type { Write } from '@/composables/useWrite'
import { storedAs } from '@/composables/useWrite'
import { getActionByCode, STATES } from './actions'

/** What an action looks for when its answer is lost: the stored bill, if that shows that it was done. */
export function asDone<B extends Standing>({ isDone }: Pick<TradeActionKind, 'isDone'>, read: () => Promise<B | null | undefined>) {
  return storedAs(read, stored => isDone?.(stored))
}

interface Sending<B extends Standing> {
  /** As it is to be stored. */
  bill: Standing
  /** The code of the action that is sent with it. */
  action: number
  read: () => Promise<B | null | undefined>
  /** Under this id the server has another bill of the user's: what was typed next must not take its place. */
  isNext?: (stored: B) => boolean
  /** The server has a bill that can't be changed any more, and that isn't what was to be done, or isn't `asShown`. Tells the user, and resolves with whether he knows. */
  overtaken: (stored: B, asShown: boolean) => Promise<boolean>
  /** Whether the stored bill says what is sent. */
  isAsSent: (stored: B) => boolean
}

/** How a bill that is sent whole tells what has become of it: as long as it stands where the page has it, it is sent again. */
export function arrivalOf<B extends Standing>({ bill, action, read, isNext, isAsSent, overtaken }: Sending<B>): Pick<Write<B>, 'repeats' | 'landed' | 'closing' | 'stored'> {
  const isNew = [undefined, STATES.DRAFT.code].includes(bill.billState && Number(bill.billState))
  const standsAt = isNew ? STATES.SAVED.code : Number(bill.billState)
  const { isDone } = getActionByCode(action) ?? {}
  const isThere = (stored: B) => isDone ? isDone(stored) && !isDone(bill) : Number(stored.billState) === standsAt

  return {
    repeats: true,
    landed: storedAs(read, stored => Number(stored.billState) !== standsAt || isNext?.(stored)),
    stored: storedAs(read, isAsSent),
    closing: {
      isSent: stored => isThere(stored) && isAsSent(stored),
      overtaken: stored => overtaken(stored, isAsSent(stored)),
    },
  }
}
