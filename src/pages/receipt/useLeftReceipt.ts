import type { Receipt } from '@/api/moneyModel'
import type { Rest } from '@/bills/core/versions'
import type { useMoneySteps } from '@/bills/kinds/money/useMoneySteps'
import { askToGoOn } from '@/bills/core/leftWork'
import { beginFor, isOpen } from '@/bills/core/versions'
import { clearStorageAll, getFormModelStorage, isWorthKeeping, replaceForm } from '@/bills/kinds/money/receipt/inProgress'
import { versionsOf } from '@/bills/kinds/money/versions'
import { redirectTo } from '@/common/utils/navigation'
import { receipts, withAmounts } from './receipt'

const whole = versionsOf(receipts)
const versions = { ...whole, body: (receipt: Receipt) => whole.body(withAmounts(receipt)) }

/**
 * Asks about the receipt that was left in the middle, at the place that was entered last. Answers whether
 * the page goes on: with that one, or with none if the user wants a new one.
 */
export function useLeftReceipt({ way, attempt }: Pick<ReturnType<typeof useMoneySteps>, 'way' | 'attempt'>) {
  /** The server has the receipt by now: its own page goes on with what was typed since. What can't be added to it any more goes on here, as a new one. */
  async function goOnWith(arrived: Receipt, rest?: Rest<Receipt>): Promise<boolean> {
    const next = rest && await attempt(() => beginFor(versions, rest))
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
    const answer = isWorthKeeping() && await askToGoOn(versions, left, { needsAnswer: true })
    if (answer && answer.goesOn)
      return !answer.stored || goOnWith(answer.stored, answer.rest)
    clearStorageAll()
    return true
  }
}
