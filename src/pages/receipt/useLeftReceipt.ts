import type { Receipt } from '@/api/moneyModel'
import type { useMoneySteps } from '@/bills/kinds/money/useMoneySteps'
import { askToGoOn, isOpen, leftQuestion } from '@/bills/core/leftWork'
import { readsLike } from '@/bills/core/typed'
import { anew, restFor } from '@/bills/kinds/money/anew'
import { clearStorageAll, getFormModelStorage, isWorthKeeping, replaceForm } from '@/bills/kinds/money/receipt/inProgress'
import { redirectTo } from '@/common/utils/navigation'
import { receipts, withAmounts } from './receipt'

/**
 * Asks about the receipt that was left in the middle, at the place that was entered last. Answers whether
 * the page goes on: with that one, or with none if the user wants a new one.
 */
export function useLeftReceipt({ way, attempt }: Pick<ReturnType<typeof useMoneySteps>, 'way' | 'attempt'>) {
  /** The server has the receipt: its editor goes on with that, and with what was typed since. What can't come onto it any more begins a new one here. */
  async function goOnWith(arrived: Receipt, left: Receipt): Promise<boolean> {
    const rest = restFor(receipts, arrived, left)
    const next = rest && await attempt(() => anew(receipts, rest))
    if (next)
      replaceForm(next)
    if (rest)
      return true
    const { edit, info } = receipts.routes
    if (!isOpen(arrived))
      clearStorageAll()
    way.leave(() => redirectTo(isOpen(arrived) ? `/${edit}?type=edit&id=${arrived.id}` : `/${info}?id=${arrived.id}&strictMode=false`))
    return false
  }

  return async (): Promise<boolean> => {
    const left = getFormModelStorage() as Receipt
    const answer = isWorthKeeping() && await askToGoOn<Receipt>(leftQuestion(receipts.cat), {
      id: left.id,
      read: id => receipts.api.getByid({ id }),
      rest: stored => restFor(receipts, stored, left)?.words ?? '',
      isAsTyped: stored => readsLike(stored, receipts.body(withAmounts(left))),
    }, true)
    if (answer && answer.goesOn)
      return !answer.stored || goOnWith(answer.stored, left)
    clearStorageAll()
    return true
  }
}
