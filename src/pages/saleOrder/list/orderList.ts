import type { ListedOrder, OrderPage } from '@/api/saleOrder'
import type { TradeActionKind } from '@/bills/core/actions'
import type { FilterPage } from '@/bills/list/filter'
import type { StateLook } from '@/bills/list/states'
import type { BillList } from '@/bills/list/useList'
import type { RowActs, RowButton } from '@/bills/list/useRowActions'
import { getList } from '@/api/saleOrder'
import { ACTIONS, STATES } from '@/bills/core/actions'
import { OVER_STATUS } from '@/bills/kinds/saleOrder/constants'
import { saleOrder } from '@/bills/kinds/saleOrder/trade'
import { typeOf } from '@/bills/kinds/saleOrder/type'
import { questionOf } from '@/bills/list/filter'
import { granted, rowAct } from '@/bills/list/useRowActions'
import { endingQuestion } from '@/bills/trade/buttons'
import { getTlbList } from '@/common/utils/auth'
import { RANGE } from '@/common/utils/dateRange'
import { hasPermission } from '@/common/utils/permission'
import { overKey } from '../buttons'

const SAVE = 'bill:sale:order:save'

export const OVER_LOOKS: Record<number, StateLook> = {
  [OVER_STATUS.OPEN]: { text: '未完结', color: '#FF4D4F' },
  [OVER_STATUS.BY_HAND]: { text: '手动完结', color: '#8896B0' },
  [OVER_STATUS.SHIPPED]: { text: '自动完结', color: '#1A8BFF' },
}

const STATE_LOOKS: Record<number, StateLook> = {
  [STATES.SAVED.code]: { text: '已保存', color: '#1A8BFF' },
  [STATES.INVALID.code]: { text: '已作废', color: '#8896B0' },
}

/** Once an order is in effect, its tag tells whether it is completed. */
export function orderLook({ billState, overStatus = -1 }: ListedOrder): StateLook | undefined {
  return billState === STATES.VALID.code ? OVER_LOOKS[overStatus] : STATE_LOOKS[billState]
}

const acts: RowActs<ListedOrder> = { doAction: saleOrder.api.doAction, read: ({ id }) => saleOrder.api.detailByid({ id }) }

const asking = ({ text }: TradeActionKind) => (order: ListedOrder) => endingQuestion(text, order, saleOrder.cat.name)

const buttons: RowButton<ListedOrder>[] = [
  rowAct(ACTIONS.ACTIVE, acts),
  rowAct(ACTIONS.INACTIVE, acts, { color: '#FF4D4F', asks: asking(ACTIONS.INACTIVE) }),
  rowAct(ACTIONS.CANCEL, acts, { asks: asking(ACTIONS.CANCEL) }),
  rowAct(ACTIONS.OVER, acts, { key: overKey }),
  rowAct(ACTIONS.ANTI_OVER, acts),
]

function tenantColor(wanted: number): string | undefined {
  return getTlbList()?.find(({ code }) => Number(code) === wanted)?.iconColor
}

export const orderList: BillList<ListedOrder, OrderPage> & { filterPage: FilterPage } = {
  cat: saleOrder.cat,
  adds: () => hasPermission(SAVE),
  range: RANGE.LAST_30_DAYS,
  usualStates: [STATES.SAVED, STATES.VALID, STATES.INVALID],
  sorts: [
    { column: 'businessTime', text: '按业务时间' },
    { column: 'billNo', text: '按单据编号' },
    { column: 'customerName', text: '按客户名称' },
  ],
  filterPage: { page: '/pages/saleOrder/list/screen', key: 'CacheSaleListQuery', event: 'saleFilterBack', cleared: 'searchClear' },
  refreshEvents: [saleOrder.names.listRefresh],
  load: (filter, page) => getList({ data: questionOf(filter), page: { ...page, orders: filter.orders } }),
  pulledDown: () => ({ keywords: '' }),
  buttons: order => granted(buttons, order).map(button => ({ color: tenantColor(button.code), ...button })),

  pageOf(order) {
    const { edit, detail } = saleOrder.names.pages
    const isEdited = order.billState === STATES.SAVED.code && typeOf(order).isCommon && hasPermission(SAVE)
    return isEdited ? `${edit}?billId=${order.id}` : `${detail}?billId=${order.id}&backLevel=1`
  },
}
