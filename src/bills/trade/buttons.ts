import type { Button, Look } from '../actions/button'
import type { SavedTradePage } from './useSavedTrade'
import type { Bill, BillKey } from '@/api/bill'
import { act } from '../actions/button'

// The buttons that most trade bills have. Each type brings their words.

export type ActionLook = Look & { subUrl: string }

function button<Page>({ text, icon, color }: Look, run: Button<Page>['run']): Button<Page> {
  return { text, icon, color, run }
}

export function toCopy(look: Look): Button<SavedTradePage> {
  return button(look, ({ trade, bill: { id, billNo = '' }, open }) =>
    open(`${trade.names.pages.edit}?billId=${id}&billNo=${encodeURIComponent(billNo)}&isCopy=true`))
}

export function toEdit(look: Look): Button<SavedTradePage> {
  return button(look, ({ trade, bill, place, open }) => open(`${trade.names.pages.edit}?billId=${bill.id}&isAdd=${place.isAdd}`))
}

export function toSettlement(look: Look, query: string): Button<SavedTradePage> {
  return button(look, ({ settle }) => settle(query))
}

/** Moves a bill on without a question, and says that it has. */
export function step<Page extends SavedTradePage>(look: ActionLook, key?: (page: Page) => Partial<BillKey>): Button<Page> {
  return act<Page>(look, { key, after: ({ bill, detailUrl }) => ({ done: look.text, url: detailUrl(bill.id) }) })
}

/** Ends a bill for good: voids or reverses it. */
export function ending(look: ActionLook, question: (bill: Bill) => string): Button<SavedTradePage> {
  return act<SavedTradePage>(look, {
    asks: ({ bill }) => question(bill),
    after: ({ trade, bill }) => ({ url: `${trade.names.pages.detail}?billId=${bill.id}` }),
  })
}

/** Takes the effect back. Whoever does that wants to correct the bill, if he may. */
export function inactivation(look: ActionLook, question: (bill: Bill) => string): Button<SavedTradePage> {
  return act<SavedTradePage>(look, {
    asks: ({ bill }) => question(bill),
    after: ({ trade: { names: { pages } }, bill, permissions }) => ({ url: `${permissions.update ? pages.edit : pages.detail}?billId=${bill.id}` }),
  })
}

export function endingQuestion(action: string, { billNo }: Pick<Bill, 'billNo'>, noun: string): string {
  return `您确定要${action}此${noun}"${billNo}"吗？`
}
