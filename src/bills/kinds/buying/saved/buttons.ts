import type { Bar, Button } from '../../../actions/button'
import type { SavedTradePage } from '../../../trade/useSavedTrade'
import type { BuyingTrade } from '../trade'
import { compact } from 'es-toolkit'
import { getBusiSetup } from '@/common/utils/auth'
import { foldButtons } from '../../../actions/folds'
import { STATES } from '../../../core/actions'
import { useCreate } from '../../../start/useCreate'
import { ending, endingQuestion, toCopy } from '../../../trade/buttons'
import { billButtons as looks } from '../constants'
import { isOnTheSpot } from '../origin'
import { startOf } from '../start'

/** `change` leads to the edit page, or saves there. */
export type BarButtons<Entry> = Record<'change' | 'settle' | 'active' | 'feeActive' | 'inactive', Entry>

export function buyingBar<Entry extends { text: string }>(
  { bill, permissions: may, place }: Pick<SavedTradePage, 'bill' | 'permissions' | 'place'>,
  buttons: BarButtons<Entry>,
): Bar<Entry> {
  if (bill.billState === STATES.VALID.code)
    return { main: may.inactive ? buttons.inactive : undefined, sub: [] }

  const forward = may.fee_active && !place.isAdd ? buttons.feeActive : may.active && buttons.active
  const settles = may.update_settle && !getBusiSetup()?.allowSettleSaleEffect && !place.isAdd
  const [main, ...others] = compact([forward, may.update && buttons.change, settles && buttons.settle])
  return { main, sub: others.reverse() }
}

/** The menu of the pages that show a saved purchase or return. */
export function useBuyingMenu(trade: BuyingTrade) {
  const createBill = useCreate()

  const copy = toCopy(looks.copy)
  const another = { ...looks.new, run: () => createBill(startOf(trade)) }
  const [cancel, red] = [looks.cancel, looks.red].map(look => ending(look, bill => endingQuestion(look.text, bill, trade.cat.name)))

  return ({ bill, permissions: may, place }: SavedTradePage): Button<SavedTradePage>[] => {
    const startsOthers = !isOnTheSpot(bill, place)
    return [...foldButtons, ...compact([may.new_copy && startsOthers && copy, may.new && startsOthers && another, may.cancel && cancel, may.red && red])]
  }
}
