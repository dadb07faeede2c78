import type { SaleBillPage, SaleBillRow } from '@/api/bill'
import type { FilterPage } from '@/bills/list/filter'
import type { BillList } from '@/bills/list/useList'
import type { RowActs, RowButton } from '@/bills/list/useRowActions'
import { getList } from '@/api/bill'
import { ACTIONS, STATES } from '@/bills/core/actions'
import { sale } from '@/bills/kinds/sale/trade'
import { saleReturn } from '@/bills/kinds/saleReturn/trade'
import { SALE_DATASOURCE_TYPE } from '@/bills/kinds/selling/constants'
import { questionOf } from '@/bills/list/filter'
import { granted, rowAct } from '@/bills/list/useRowActions'
import { settlementUrl } from '@/bills/settlement-page/fromList'
import { PAY_STATUS } from '@/bills/settlement/rules/payStatus'
import { endingQuestion } from '@/bills/trade/buttons'
import { CATS } from '@/common/config/bills'
import { RANGE } from '@/common/utils/dateRange'
import { hasPermission } from '@/common/utils/permission'

const SAVE = 'bill:sale:save'

/** The customer who orders in his store may be paying at this moment: then nothing must change. */
async function isBeingPaid({ id }: SaleBillRow): Promise<boolean> {
  const bill = await sale.api.detailByid({ id })
  return Boolean(bill?.billPayment?.some(({ payStatus }) => payStatus === PAY_STATUS.PAYING))
}

const tradeOf = ({ billCatId }: SaleBillRow) => Number(billCatId) === saleReturn.cat.id ? saleReturn : sale

const acts: RowActs<SaleBillRow> = { doAction: sale.api.doAction, read: bill => tradeOf(bill).api.detailByid({ id: bill.id }) }

const buttons: RowButton<SaleBillRow>[] = [
  rowAct(ACTIONS.APPROVAL, acts),
  rowAct(ACTIONS.ACTIVE, acts),
  { code: ACTIONS.FEE_ACTIVE.code, run: ({ bill, open }) => open(settlementUrl(tradeOf(bill), bill.id)) },
  rowAct(ACTIONS.CANCEL, acts, { color: '#FF4D4F', asks: bill => endingQuestion('作废', bill, '销售单') }),
]

/** Sale bills and sale returns. */
export const saleList: BillList<SaleBillRow, SaleBillPage> & { filterPage: FilterPage } = {
  cat: CATS.SALE,
  adds: () => hasPermission(SAVE),
  range: RANGE.THIS_WEEK,
  usualStates: [STATES.SAVED, STATES.VALID, STATES.CHECKED],
  sorts: [
    { column: 'businessTime', text: '按业务时间' },
    { column: 'billNo', text: '按单据编号' },
    { column: 'customerName', text: '按客户名称' },
    { column: 'saleAmount', text: '按销售金额' },
  ],
  filterPage: { page: '/pages/sale/list/screen', key: 'CacheSaleListQuery', event: 'saleFilterBack', cleared: 'searchClear' },
  refreshEvents: [sale.names.listRefresh],
  load: (filter, page) => getList({ data: questionOf(filter), page: { ...page, orders: filter.orders } }),
  pulledDown: () => ({ keywords: '' }),
  buttons: bill => granted(buttons, bill),
  pageOf(bill) {
    const { pages } = tradeOf(bill).names
    const detail = `${pages.detail}?billId=${bill.id}&backLevel=1`
    const edit = `${pages.edit}?billId=${bill.id}`
    if (bill.billState !== STATES.SAVED.code || !hasPermission(SAVE))
      return detail
    if (Number(bill.dataSourceType) !== SALE_DATASOURCE_TYPE.STORE)
      return edit
    return isBeingPaid(bill).then(isPaying => isPaying ? detail : edit)
  },
}
