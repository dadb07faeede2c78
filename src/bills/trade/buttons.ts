import type { Button } from '../actions/button'
import type { TradeActionKind } from '../core/actions'
import type { Purpose } from './purpose'
import type { SavedTradePage } from './useSavedTrade'
import type { Bill } from '@/api/bill'
import { act, EDITING } from '../actions/button'
import { ACTIONS } from '../core/actions'
import { getTblRowBtnPerm, GRANT_KEYS } from '../core/permissions'

// The buttons that most trade bills have.

export const toCopy: Button<SavedTradePage> = {
  ...ACTIONS.NEW_COPY,
  run: async ({ trade, bill: { id, billNo = '' }, way, open }) =>
    await way.mayDropWork() && open(`${trade.names.pages.edit}?billId=${id}&billNo=${encodeURIComponent(billNo)}&isCopy=true`),
}

/** Begins another bill. Once that is saved, the way back leads to the list. */
export function toAnother(begin: () => unknown): Button<SavedTradePage> {
  return { ...ACTIONS.NEW, run: async ({ way }) => await way.mayDropWork() && begin() }
}

export const toEdit: Button<SavedTradePage> = {
  ...EDITING,
  run: ({ trade, bill, place, open }) => open(`${trade.names.pages.edit}?billId=${bill.id}&isAdd=${place.isAdd}`),
}

export function toSettlement(action: TradeActionKind, purpose: Purpose): Button<SavedTradePage> {
  return { ...action, run: ({ settle }) => settle(purpose) }
}

/** Ends a bill for good: voids or reverses it. */
export function ending(action: TradeActionKind): Button<SavedTradePage> {
  return act<SavedTradePage>(action, {
    asks: ({ trade, bill }) => endingQuestion(action.text, bill, trade.cat.name),
    after: ({ trade, bill }) => ({ url: `${trade.names.pages.detail}?billId=${bill.id}` }),
  })
}

/** "取消生效": takes a bill out of effect. Users do that to correct it, so its edit page opens next, if they may change it. */
export function inactivation(question: (bill: Bill) => string): Button<SavedTradePage> {
  return act<SavedTradePage>(ACTIONS.INACTIVE, {
    asks: ({ bill }) => question(bill),
    after({ trade: { names: { pages } }, bill }) {
      const mayCorrect = getTblRowBtnPerm(bill.tblActions, GRANT_KEYS.view, ACTIONS.UPDATE.code)
      return { url: `${mayCorrect ? pages.edit : pages.detail}?billId=${bill.id}` }
    },
  })
}

export function endingQuestion(action: string, { billNo }: Pick<Bill, 'billNo'>, noun: string): string {
  return `您确定要${action}此${noun}"${billNo}"吗？`
}
