import type { Bill, BillKey } from '@/api/bill'
import type { Bar, Button, Look } from '@/bills/actions/button'
import type { TradeActionKind } from '@/bills/core/actions'
import type { Permissions } from '@/bills/core/permissions'
import type { DetailPage } from '@/bills/detail/useDetail'
import type { EditPage } from '@/bills/edit/useEdit'
import type { SavedTradePage } from '@/bills/trade/useSavedTrade'
import { compact } from 'es-toolkit'
import { foldButtons } from '@/bills/actions/folds'
import { ACTIONS, STATES } from '@/bills/core/actions'
import { step } from '@/bills/detail/buttons'
import { saving } from '@/bills/edit/buttons'
import { OVER_STATUS } from '@/bills/kinds/saleOrder/constants'
import { orderStart } from '@/bills/kinds/saleOrder/start'
import { typeOf } from '@/bills/kinds/saleOrder/type'
import { useCreate } from '@/bills/start/useCreate'
import { ending, inactivation, toAnother, toCopy, toEdit } from '@/bills/trade/buttons'
import { toast } from '@/common/utils/toast'
import { useMask } from '@/composables/useMask'

// What can be done with a saved order, and when it is offered.

/** `change` opens the edit page or, on that page, saves. `changeAlone` does the same for a user who may not let the order take effect. */
type OrderBarButtons<Entry> = Record<'change' | 'active' | 'inactive' | 'over' | 'antiOver', Entry> & { changeAlone?: Entry }

function wholeBar<Entry extends Look>({ billState, overStatus }: Bill, may: Permissions, buttons: OrderBarButtons<Entry>): Bar<Entry> {
  if (billState === STATES.VALID.code) {
    const isOver = Number(overStatus) === OVER_STATUS.BY_HAND || Number(overStatus) === OVER_STATUS.SHIPPED
    const [main, ...sub] = compact(isOver ? [may.anti_over && buttons.antiOver] : [may.over && buttons.over, may.inactive && buttons.inactive])
    return { main, sub }
  }
  if (billState !== STATES.SAVED.code && billState !== STATES.DRAFT.code)
    return { sub: [] }
  return may.active ? { main: buttons.active, sub: [buttons.change] } : { main: buttons.changeAlone, sub: [] }
}

/** Only an ordinary order has buttons beside the main one. */
export function orderBar<Entry extends Look>(order: Bill, may: Permissions, buttons: OrderBarButtons<Entry>): Bar<Entry> {
  const { main, sub } = wholeBar(order, may, buttons)
  return { main, sub: typeOf(order).isCommon ? sub : [] }
}

/** The server wants to be told what the order that is completed by hand comes to. */
export function overKey({ unitAmount }: Pick<Bill, 'unitAmount'>): Pick<BillKey, 'amount'> {
  return { amount: unitAmount ?? 0 }
}

export function useDetailBar() {
  const { withMask } = useMask()

  /** Completes the order or opens it again, and stays on the page. */
  function finishing(action: TradeActionKind, title: string, key?: typeof overKey): Button<DetailPage> {
    return {
      ...action,
      run: ({ bill, act, renew }) => act({ billId: bill.id, billNo: bill.billNo, ...key?.(bill) }, action, async () => {
        await withMask(renew)
        toast(title)
      }),
    }
  }

  const buttons: OrderBarButtons<Button<DetailPage>> = {
    change: toEdit,
    active: step(ACTIONS.ACTIVE, ({ timed }) => timed()),
    inactive: inactivation(() => '您确定要取消生效此销售订单吗？'),
    over: finishing(ACTIONS.OVER, '完结成功', overKey),
    antiOver: finishing(ACTIONS.ANTI_OVER, '取消完结成功'),
  }

  return ({ bill, permissions }: DetailPage) => orderBar(bill, permissions, { ...buttons, changeAlone: permissions.update ? toEdit : undefined })
}

const editButtons: OrderBarButtons<Button<EditPage>> = {
  change: saving(ACTIONS.UPDATE),
  changeAlone: saving(ACTIONS.UPDATE),
  active: saving(ACTIONS.ACTIVE),
  inactive: saving(ACTIONS.INACTIVE),
  over: saving(ACTIONS.OVER),
  antiOver: saving(ACTIONS.ANTI_OVER),
}

export const editBar = ({ bill, permissions }: EditPage) => orderBar(bill, permissions, editButtons)

export function useOrderMenu() {
  const createBill = useCreate()
  const another = toAnother(() => createBill(orderStart()))
  const cancel = ending(ACTIONS.CANCEL)

  return ({ bill, permissions: may, place }: SavedTradePage): Button<SavedTradePage>[] => {
    const isDetail = place.page === 'detail'
    const isDone = bill.billState === STATES.VALID.code || bill.billState === STATES.INVALID.code
    return compact([
      ...foldButtons,
      may.new_copy && (!isDetail || typeOf(bill).isCommon) && toCopy,
      may.new && another,
      may.cancel && cancel,
      isDetail && isDone && another,
    ])
  }
}
