import type { Bar, Button } from '../../../actions/button'
import type { DetailPage } from '../../../detail/useDetail'
import type { EditPage } from '../../../edit/useEdit'
import type { SavedTradePage } from '../../../trade/useSavedTrade'
import type { BuyingTrade } from '../trade'
import type { Bill } from '@/api/bill'
import { cloneDeep, compact, pick } from 'es-toolkit'
import { getBusiSetup } from '@/common/utils/auth'
import { toast } from '@/common/utils/toast'
import { act } from '../../../actions/button'
import { foldButtons } from '../../../actions/folds'
import { ACTIONS, STATES } from '../../../core/actions'
import { arrivalOf } from '../../../core/arrival'
import { saving } from '../../../edit/buttons'
import { useCreate } from '../../../start/useCreate'
import { ending, toAnother, toCopy, toSettlement } from '../../../trade/buttons'
import { paymentVersionsOf } from '../../../trade/versions'
import { isOnTheSpot } from '../origin'
import { startOf } from '../start'

// What can be done with a saved purchase or return, and when it is offered.

/** `change` leads from the detail page to the edit page. On the edit page it saves. */
type BarButtons<Entry> = Record<'change' | 'settle' | 'active' | 'feeActive' | 'inactive', Entry>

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

const paymentOf = ({ id: billId, eraseOddAmount, billPayment = [] }: Bill) => cloneDeep({ billId, eraseOddAmount, billPayment })

const withTime = ({ timed }: DetailPage) => pick(timed(), ['businessTime'])

/** `change` leads to the edit page. */
export function detailButtons(trade: BuyingTrade, change: Button<DetailPage>): BarButtons<Button<DetailPage>> {
  /** Saves what the settlement page has handed back: until then, the server doesn't have it. */
  function keepSettlement({ bill, write, forgetUnsent }: DetailPage) {
    const payment = paymentOf(bill)
    return write({
      record: bill.id,
      send: ignoreError => trade.api.savePayment(payment, ACTIONS.UPDATE_SETTLE.code, ignoreError),
      repeats: true,
      done() {
        forgetUnsent()
        toast('保存成功')
      },
      tells: [trade.names.listRefresh],
    })
  }

  const activation = act<DetailPage>(ACTIONS.ACTIVE, { key: withTime, after: ({ bill, detailUrl }) => ({ url: detailUrl(bill.id) }) })

  /** A settlement that isn't saved yet takes effect with the bill. */
  function activate(page: DetailPage) {
    if (!page.isUnsent)
      return activation.run(page)
    const { bill, write, moveOn, detailUrl } = page
    const payment = { ...paymentOf(bill), ...withTime(page) }
    const show = () => moveOn({ url: detailUrl(bill.id) })
    return write<unknown, Bill>({
      ...arrivalOf(paymentVersionsOf(trade), { bill: { ...cloneDeep(bill), ...withTime(page) }, action: ACTIONS.ACTIVE, show }),
      send: ignoreError => trade.api.savePayment(payment, ACTIONS.ACTIVE.code, ignoreError),
      done: show,
      tells: [trade.names.listRefresh],
    })
  }

  return {
    change,
    settle: { ...ACTIONS.UPDATE_SETTLE, run: keepSettlement },
    active: { ...ACTIONS.ACTIVE, run: activate },
    feeActive: toSettlement(ACTIONS.FEE_ACTIVE, 'storedBill'),
    inactive: act<DetailPage>(ACTIONS.INACTIVE, {
      asks: () => `您确定要取消生效此${trade.cat.name}吗？`,
      key: withTime,
      after: ({ bill }) => ({ url: `${trade.names.pages.detail}?billId=${bill.id}` }),
    }),
  }
}

export const editButtons: BarButtons<Button<EditPage>> = {
  change: saving(ACTIONS.UPDATE),
  settle: saving(ACTIONS.UPDATE_SETTLE),
  active: saving(ACTIONS.ACTIVE),
  feeActive: toSettlement(ACTIONS.FEE_ACTIVE, 'editedBill'),
  inactive: saving(ACTIONS.INACTIVE),
}

/** The menu of the detail page and of the edit page. */
export function useBuyingMenu(trade: BuyingTrade) {
  const createBill = useCreate()
  const another = toAnother(() => createBill(startOf(trade)))
  const [cancel, red] = [ending(ACTIONS.CANCEL), ending(ACTIONS.RED)]

  return ({ bill, permissions: may, place }: SavedTradePage): Button<SavedTradePage>[] => {
    const startsOthers = !isOnTheSpot(bill, place)
    return [...foldButtons, ...compact([may.new_copy && startsOthers && toCopy, may.new && startsOthers && another, may.cancel && cancel, may.red && red])]
  }
}
