import type { Trade } from './types'
import type { Line } from '@/api/bill'
import { closeDraft, openDraft } from '@/store/drafts'

/** What was typed and chosen on the page of goods for another page's bill, and hasn't been handed to it yet. */
interface Waiting {
  id: string
  entries: object[]
  lines?: Line[]
}

export const waitingKey = ({ names }: Trade) => `${names.goods.key}waiting`

export function hasWaitingGoods(trade: Trade, billId: string): boolean {
  const waiting = openDraft<Waiting>(waitingKey(trade))?.bill
  return Boolean(waiting && waiting.id === billId && waiting.entries.length + (waiting.lines?.length ?? 0))
}

/** The user doesn't want them on that bill. */
export const forgetWaitingGoods = (trade: Trade, billId: string) => closeDraft(waitingKey(trade), billId)
