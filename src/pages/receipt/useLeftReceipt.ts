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
 * Asks about the receipt that the user has left unfinished at the current place (see `enterAt`). Answers whether
 * the page goes on: with that receipt, or with none if the user wants a new one.
 */
export function useLeftReceipt({ way, attempt }: Pick<ReturnType<typeof useMoneySteps>, 'way' | 'attempt'>) {
  /**
   * The server has the receipt by now. What needs a new receipt (`rest`) goes on here. Without a `rest`, its edit page
   * opens, with what was typed since; or its detail page, if the receipt can't be changed any more.
   */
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
