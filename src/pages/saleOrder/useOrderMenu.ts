import type { Button } from '@/bills/actions/button'
import type { SavedTradePage } from '@/bills/trade/useSavedTrade'
import { compact } from 'es-toolkit'
import { foldButtons } from '@/bills/actions/folds'
import { STATES } from '@/bills/core/actions'
import { billButtons as looks } from '@/bills/kinds/saleOrder/constants'
import { orderStart } from '@/bills/kinds/saleOrder/start'
import { typeOf } from '@/bills/kinds/saleOrder/type'
import { useCreate } from '@/bills/start/useCreate'
import { ending, toCopy } from '@/bills/trade/buttons'
import { orderQuestion } from './buttons'

/** The menu of the pages that show a saved order. */
export function useOrderMenu() {
  const createBill = useCreate()
  const copy = toCopy(looks.copy)
  const another = { ...looks.new, run: () => createBill(orderStart()) }
  const cancel = ending(looks.cancel, order => orderQuestion(looks.cancel.text, order))

  return ({ bill, permissions: may, place }: SavedTradePage): Button<SavedTradePage>[] => {
    const isDetail = place.page === 'detail'
    const isDone = bill.billState === STATES.VALID.code || bill.billState === STATES.INVALID.code
    return compact([
      ...foldButtons,
      may.new_copy && (!isDetail || typeOf(bill).isCommon) && copy,
      may.new && another,
      may.cancel && cancel,
      isDetail && isDone && another,
    ])
  }
}
