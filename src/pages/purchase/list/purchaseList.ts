import type { PurchasePage, PurchaseRow } from '@/api/purchase'
import type { BillFilter, ListAddress } from '@/bills/list/filter'
import type { BillList } from '@/bills/list/useList'
import type { RowActs, RowButton } from '@/bills/list/useRowActions'
import type { Address } from '@/composables/useListPage'
import { getList } from '@/api/purchase'
import { ACTIONS, STATES } from '@/bills/core/actions'
import { billStatus, filterPage } from '@/bills/kinds/buying/list/options'
import { purchase } from '@/bills/kinds/purchase/trade'
import { purchaseReturn } from '@/bills/kinds/purchaseReturn/trade'
import { signedQuestionOf } from '@/bills/list/filter'
import { stateOption } from '@/bills/list/states'
import { granted, rowAct } from '@/bills/list/useRowActions'
import { settlementUrl } from '@/bills/settlement-page/fromList'
import { endingQuestion } from '@/bills/trade/buttons'
import { RANGE } from '@/common/utils/dateRange'
import { readJson } from '@/common/utils/json'
import { hasPermission } from '@/common/utils/permission'

const SAVE = 'bill:purchase:save'

const tradeOf = ({ billCatId }: PurchaseRow) => billCatId === purchaseReturn.cat.id ? purchaseReturn : purchase

/** The menu asks for a new return with `return=true`, and the to-dos give the id of each category as `value`. */
function address({ add, return: isReturn, billCatIds, ...rest }: Address): ListAddress {
  const cats = readJson<{ value: number }[]>(billCatIds)
  return {
    ...rest,
    add: String(Boolean(add)),
    billCatId: String((isReturn === 'true' ? purchaseReturn : purchase).cat.id),
    billCatIds: cats && JSON.stringify(cats.map(({ value }) => ({ id: value }))),
  }
}

function question(filter: BillFilter) {
  const cats = filter.chosen.billCatIds?.map(({ id }) => Number(id))
  return { ...signedQuestionOf(filter), billCatIds: cats?.length ? cats : undefined }
}

/** Actions on returns are sent to the path of purchases, too. */
const acts: RowActs<PurchaseRow> = { doAction: purchase.api.doAction, read: bill => tradeOf(bill).api.detailByid({ id: bill.id }) }

const buttons: RowButton<PurchaseRow>[] = [
  rowAct(ACTIONS.APPROVAL, acts),
  rowAct(ACTIONS.ACTIVE, acts),
  { code: ACTIONS.FEE_ACTIVE.code, run: ({ bill, open }) => open(settlementUrl(tradeOf(bill), bill.id)) },
  rowAct(ACTIONS.CANCEL, acts, { color: '#FF4D4F', asks: bill => endingQuestion('作废', bill, purchase.cat.name) }),
]

/** Purchases and purchase returns. */
export const purchaseList: BillList<PurchaseRow, PurchasePage> = {
  cat: purchase.cat,
  adds: () => hasPermission(SAVE),
  range: RANGE.THIS_MONTH,
  // The approved state is among them because a to-do may open the list with it.
  ownStates: [...billStatus, stateOption(STATES.CHECKED)],
  sorts: [
    { column: 'businessTime', text: '按业务时间' },
    { column: 'billNo', text: '按单据编号' },
    { column: 'supplierName', text: '按供应商名称' },
    { column: 'payableAmount', text: '按次采购金额' },
  ],
  address,
  filterPage,
  refreshEvents: [purchase.names.listRefresh, purchaseReturn.names.listRefresh],
  keepsPlace: true,
  load: (filter, page) => getList({ data: question(filter), page: { ...page, orders: filter.orders } }),
  buttons: bill => granted(buttons, bill),

  pageOf(bill) {
    const { edit, detail } = tradeOf(bill).names.pages
    return bill.billState === STATES.SAVED.code && hasPermission(SAVE) ? `${edit}?billId=${bill.id}` : `${detail}?billId=${bill.id}&backLevel=1`
  },
}
