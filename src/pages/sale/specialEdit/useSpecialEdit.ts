import type { Bill } from '@/api/bill'
import type { Customer } from '@/api/customer'
import type { EditSubmission } from '@/bills/edit/useEdit'
import type { Place } from '@/bills/trade/place'
import type { Road } from '@/bills/trade/roads'
import type { Trade } from '@/bills/trade/types'
import { pick } from 'es-toolkit'
import { approveIntoOtherBill, returnApproveIntoOtherBill, updateFromOtherBill } from '@/api/bill'
import { foldButtons } from '@/bills/actions/folds'
import { ACTIONS } from '@/bills/core/actions'
import { GRANT_KEYS } from '@/bills/core/permissions'
import { useKeptBill } from '@/bills/core/useKeptBill'
import { beginFor } from '@/bills/core/versions'
import { saving } from '@/bills/edit/buttons'
import { useEdit } from '@/bills/edit/useEdit'
import { sale } from '@/bills/kinds/sale/trade'
import { saleReturn } from '@/bills/kinds/saleReturn/trade'
import { SALE_DELIVERY_METHOD } from '@/bills/kinds/selling/constants'
import { customerChange } from '@/bills/kinds/selling/customerChange'
import { withRestOnAccount } from '@/bills/kinds/selling/debt'
import { DELIVERY } from '@/bills/kinds/selling/delivery'
import { fillAgreed } from '@/bills/kinds/selling/form'
import { getRelatedLines } from '@/bills/kinds/selling/reprice'
import { rulesOf } from '@/bills/kinds/selling/rules'
import { useRelatedGoods } from '@/bills/kinds/selling/useRelatedGoods'
import { leaveSaved } from '@/bills/settlement-page/roads'
import { isBlank } from '@/bills/settlement/rules/amounts'
import { noteParties } from '@/bills/start/useCreate'
import { hasDates, hasReasons } from '@/bills/trade/gates'
import { versionsOf } from '@/bills/trade/versions'
import { goBack, redirectTo } from '@/common/utils/navigation'
import { storage } from '@/common/utils/storage'
import { withoutOldDates } from '@/components/business/biz-draft-select/newBill'
import { useMask } from '@/composables/useMask'
import { beginAt, closeDraft } from '@/store/drafts'
import { deliveredLines, refusedAlong } from './reversal'

/** How a delivery's card opens the page: all of it is text. */
export interface SpecialAddress {
  /** The bill to correct, or the one whose header a new bill takes. */
  billId?: string
  deliveryBillId?: string
  billCatId?: string
  isEdit?: string
  /** The bill's goods have left with the car. */
  isDelivery?: string
}

const TAKEN_OVER = [
  'customerId',
  'customerName',
  'address',
  'contacter',
  'phone',
  'warehouseId',
  'warehouseName',
  'departmentId',
  'departmentName',
  'handledBy',
  'handledName',
  'isOffer',
] as const

const BROUGHT = { deliveryMethod: SALE_DELIVERY_METHOD.DELIVERY, deliveryMethodName: '送货' }

/** A sale or a return that a driver corrects or adds at the door. Its saving approves it, and ties it to his delivery. */
export function useSpecialEdit({ billId = '', deliveryBillId, billCatId, ...flags }: SpecialAddress, openImports: () => void) {
  const isEdit = flags.isEdit === 'true'
  const isSale = Number(billCatId) !== saleReturn.cat.id
  const isLimitEdit = isEdit && isSale && flags.isDelivery === 'true'
  const trade: Trade<Customer> = isLimitEdit ? { ...sale, lines: deliveredLines } : isSale ? sale : saleReturn
  const { keys } = trade.names
  const place: Place = { page: 'door', isDelivered: isLimitEdit }

  const onTheRoad = { dataSourceType: DELIVERY.source, dataSourceTypeName: '配送单生成', originDataSource: DELIVERY.source, deliveryBillId }

  const { attempt } = useMask()
  const versions = versionsOf(trade)
  const kept = useKeptBill(versions, keys.add)
  // At each door another bill is in progress; the one from the desk waits meanwhile.
  if (!isEdit)
    beginAt(keys.add, `${DELIVERY.source}:${billId}`)

  const detailUrl = (id: string) => `${trade.names.pages.detail}?backLevel=1&billId=${id}`

  /** An unfinished bill, now for this delivery. After an unfinished import it lacks delivery method and address, which are filled in here. */
  async function takenUp(typed: Bill): Promise<Bill> {
    const bill = { ...typed, ...withoutOldDates(typed), deliveryBillId }
    if (isBlank(bill.deliveryMethod)) {
      Object.assign(bill, BROUGHT)
      const customer = await attempt(() => trade.party.load(trade.party.of(bill).id))
      if (customer)
        fillAgreed(bill, customer)
    }
    return bill
  }

  /** The unfinished bill. If the server already has it, it is approved: additions since then become a new bill; without any, the detail page opens. */
  async function left(): Promise<Bill | undefined | null> {
    const found = await kept.left()
    if (!found?.stored)
      return found && takenUp(found.typed)
    const { typed, rest } = found
    const next = rest && await attempt(() => beginFor(versions, rest))
    if (next)
      return { ...next, deliveryBillId }
    if (!rest)
      closeDraft(keys.add, typed.id)
    redirectTo(detailUrl(typed.id))
    return null
  }

  async function fetch() {
    const found = billId ? await trade.api.detailByid({ id: billId, isQueryGoodsAll: isEdit }) : undefined
    if (isEdit || !found)
      return found
    const empty = { billDetail: [], billPayment: [], billAssist: [], eraseOddAmount: 0 }
    return { ...await trade.api.create(), ...pick(found, TAKEN_OVER), ...onTheRoad, ...BROUGHT, ...empty }
  }

  const save = isEdit ? updateFromOtherBill : isSale ? approveIntoOtherBill : returnApproveIntoOtherBill

  const road: Road<EditSubmission> = {
    async send({ bill }, ignoreError) {
      await save(trade.body({ ...bill, lockId: deliveryBillId, lockScene: DELIVERY.lockScene }), ignoreError)
    },
    after(sent) {
      closeDraft(keys.add, sent.bill.id)
      leaveSaved(sent, goBack, isEdit ? '保存成功' : '审核成功')
    },
    // Usually the way back from a saved bill leads to its list. Here it leads to the delivery, with which the driver isn't done.
    show: ({ bill, leave }) => leave(() => redirectTo(detailUrl(bill.id))),
    tells: () => [DELIVERY.changed],
  }

  /** The pages that import documents work on the bill in progress. */
  function startImport({ bill }: { bill: Bill }) {
    kept.keep(bill)
    storage.remove(keys.warehouse)
    noteParties(trade, bill)
    openImports()
  }

  /** Related goods that were delivered stay as they are. The server is only asked which ones go back along with refused goods. */
  const findRefused: typeof getRelatedLines = async (lines, ...rest) => {
    const brought = lines.filter(({ associatedFlag, isReturn }) => associatedFlag && !isReturn)
    return brought.length
      ? [...brought, ...refusedAlong(await getRelatedLines(lines.filter(({ parentId1 }) => parentId1), ...rest), brought)]
      : getRelatedLines(lines, ...rest)
  }

  /** A saved bill without related goods gets none at the door, whether it brings goods or fetches them. */
  const hasRelated = ({ billDetail }: Bill) => billDetail.some(({ associatedFlag }) => associatedFlag)
  const related = useRelatedGoods(trade, bill => rulesOf(bill, place).takesRelated && (!isEdit || hasRelated(bill)), isLimitEdit ? findRefused : undefined)

  const page = useEdit(trade, {
    fetch,
    kept: isEdit ? undefined : { left, keep: kept.keep },
    grants: () => isEdit ? GRANT_KEYS.view : GRANT_KEYS.add,
    isAllowed: ({ permissions }) => isEdit || permissions.update,
    loaded: related.know,
    party: customerChange(trade),
    gates: [related.gate, hasDates, hasReasons],
    complete: (bill, customer) => withRestOnAccount(bill, trade.amounts(bill).due, customer),
    mayAdd: bill => rulesOf(bill, place).takesGoods,
    bar: () => ({ main: saving({ ...ACTIONS.APPROVAL, text: isEdit ? '改单保存' : '审核并引入配送单' }), sub: [] }),
    menu: () => isEdit ? foldButtons : [...foldButtons, { text: '调入', icon: 'callin', run: startImport }],
    road,
  })

  const takeParked = (parked: Bill) => page.take({ billAssist: [], billPayment: [], ...parked, ...onTheRoad, ...isSale && BROUGHT })

  return { page, related, trade, place, isEdit, isSale, takeParked }
}
