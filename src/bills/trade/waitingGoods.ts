import type { Trade } from './types'
import type { Line } from '@/api/bill'
import type { Draft } from '@/store/drafts'
import { closeDraft, openDraft } from '@/store/drafts'

/** What was typed and chosen on the page of goods, and isn't on its bill yet. */
interface Waiting {
  id: string
  entries: object[]
  lines?: Line[]
}

/** Where goods wait for the bill of an edit page; those for the new bill in progress are under `typedKey`. */
export const waitingKey = ({ names }: Trade) => `${names.goods.key}waiting`

function isWaiting(key: string, billId: string): boolean {
  const waiting = openDraft<Waiting>(key)?.bill
  return Boolean(waiting && waiting.id === billId && waiting.entries.length + (waiting.lines?.length ?? 0))
}

export const hasWaitingGoods = (trade: Trade, billId: string) => isWaiting(waitingKey(trade), billId)

/** For the new bill in progress. */
export const hasTypedGoods = ({ names }: Trade, draft: Draft) => isWaiting(draft.beside(names.typedKey), draft.bill.id)

/** The user doesn't want them on that bill. */
export const forgetWaitingGoods = (trade: Trade, billId: string) => closeDraft(waitingKey(trade), billId)
