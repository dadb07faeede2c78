import type { SaleBillFilter, SaleBillRow, SaleTotals } from '@/api/bill'
import type { BillList } from '@/bills/list/useList'
import { detailByid, doAction, getList, getListAggr } from '@/api/bill'
import { STATES } from '@/bills/core/actions'
import { ACTION_CODES } from '@/bills/core/permissions'
import { SALE_DATASOURCE_TYPE, SALE_EVENTS } from '@/bills/kinds/sale/constants'
import { sale } from '@/bills/kinds/sale/kind'
import { PAY_STATUS } from '@/bills/settlement/rules/payStatus'
import { CATS } from '@/common/config/bills'
import { hasPermission } from '@/common/utils/permission'
import { storage } from '@/common/utils/storage'

const THIS_WEEK = '45'
const SAVE = 'bill:sale:save'

/** The customer who orders in his store may be paying at this moment: then nothing must change. */
async function isBeingPaid({ id }: SaleBillRow): Promise<boolean> {
  const bill = await detailByid({ id })
  return bill?.billPayment?.[0]?.payStatus === PAY_STATUS.PAYING
}

async function settlementOf({ id }: SaleBillRow): Promise<string> {
  storage.set(sale.keys.data, await detailByid({ id }))
  return `${sale.pages.settlement}?edit=true&submit=true&path=list`
}

/** Sale bills and sale returns. */
export const saleList: BillList<SaleBillRow, SaleBillFilter, SaleTotals> = {
  cat: CATS.SALE,
  title: '销售单列表',
  placeholder: '单据编号/客户名称/备注内容/线上支付交易号',
  help: [
    '1、汇总信息对列表展示数据进行汇总',
    '2、单据金额=销售金额+费用金额-抹零金额',
    '3、退货金额只统计了退货商品的销售金额',
  ].join('<br>'),
  adds: { cats: [CATS.SALE, CATS.SALE_RETURN], right: SAVE },
  range: THIS_WEEK,
  usualStates: '0,3,6',
  sorts: [
    { column: 'businessTime', text: '按业务时间' },
    { column: 'billNo', text: '按单据编号' },
    { column: 'customerName', text: '按客户名称' },
    { column: 'saleAmount', text: '按销售金额' },
  ],
  filterKey: 'CacheSaleListQuery',
  filterPage: '/pages/sale/list/screen',
  refreshEvent: SALE_EVENTS.EVENT_SALE_LIST_REFRESH,
  load: getList,
  loadTotals: getListAggr,
  actions: [
    { code: ACTION_CODES.approval, action: 'approve' },
    { code: ACTION_CODES.active, action: 'active' },
    { code: ACTION_CODES.fee_active, pageOf: settlementOf },
    { code: ACTION_CODES.cancel, action: 'cancel', question: ({ billNo }) => `您确定要作废此销售单"${billNo}"吗？` },
  ],
  act: (bills, action, ignoreError) => doAction(bills, action, 1, ignoreError),
  pageOf(bill) {
    const isReturn = bill.billCatId === CATS.SALE_RETURN.id
    const detail = `/pages/sale/${isReturn ? 'return/' : ''}detail/detail?billId=${bill.id}&backLevel=1`
    const edit = `/pages/sale/${isReturn ? 'return/edit' : 'edit/edit'}?billId=${bill.id}`
    if (bill.billState !== STATES.SAVED.code || !hasPermission(SAVE))
      return detail
    if (Number(bill.dataSourceType) !== SALE_DATASOURCE_TYPE.STORE)
      return edit
    return isBeingPaid(bill).then(isPaying => isPaying ? detail : edit)
  },
}
