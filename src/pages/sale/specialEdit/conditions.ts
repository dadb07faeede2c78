import type { Bill } from '@/api/bill'
import type { Sum } from '@/bills/trade/sums'
import { returnAmounts } from '@/bills/kinds/saleReturn/sums'
import { saleAmounts } from '@/bills/kinds/selling/amounts'
import { SALE_DATASOURCE_TYPE, SALE_ORDER_TYPE } from '@/bills/kinds/selling/constants'
import { originOf } from '@/bills/kinds/selling/origin'

const { VISIT, DEFINE_ORDER, SPECIAL_ORDER, COMMON_ORDER, EXHIBIT, MARKET_SIGN, PREPAID_SALE_IN, SALE_IN } = SALE_DATASOURCE_TYPE

const PAID_ORDERS = [DEFINE_ORDER, SPECIAL_ORDER]
const ORDERS = [...PAID_ORDERS, COMMON_ORDER]
const PROMISES = [EXHIBIT, MARKET_SIGN]

/** What a driver can see and change on a bill, by where it came from. `isLimitEdit`: its goods have left with his car. */
export function conditionsOf(bill: Pick<Bill, 'dataSourceType' | 'busiType' | 'scopeType'>, isLimitEdit = false) {
  const isFrom = (...sources: number[]) => sources.includes(Number(bill.dataSourceType))
  const isOwn = !isFrom(...ORDERS, ...PROMISES, PREPAID_SALE_IN, SALE_IN)
  const takesReturns = !isFrom(...ORDERS, ...PROMISES)
  const hasSums = !isFrom(...PAID_ORDERS, ...PROMISES, PREPAID_SALE_IN)
  const isClosedOrder = String(bill.busiType) === String(SALE_ORDER_TYPE.SPECIAL) && String(bill.scopeType) === '0'
  return {
    isOrder: isFrom(...ORDERS, PREPAID_SALE_IN),
    customerEditable: !isLimitEdit && isOwn,
    /** And the remarks. */
    handledByEditable: !isFrom(...ORDERS, MARKET_SIGN),
    showWholeReturnButton: isLimitEdit && takesReturns,
    showRelationButton: isOwn,
    showReceiveAmountSum: hasSums,
    showReturnAmount: takesReturns,
    /** And the odd amount. */
    showOtherFee: hasSums && !isFrom(VISIT),
    showSettle: !isFrom(...PAID_ORDERS, PREPAID_SALE_IN),
    showShippable: originOf(bill).isSpecialFixedOrder && Number(bill.scopeType) !== 1,
    canAddGoods: !isLimitEdit && !isFrom(DEFINE_ORDER, ...PROMISES, PREPAID_SALE_IN) && !isClosedOrder,
  }
}

export function sumsOf(bill: Bill, isSale: boolean): Sum[] {
  const { showReceiveAmountSum, showReturnAmount, showOtherFee } = conditionsOf(bill)
  const { goods, fees, due } = (isSale ? saleAmounts : returnAmounts)(bill)
  const sums: (Sum | false)[] = [
    { is: 'plain', label: isSale ? '销售合计' : '销售退货', amount: goods },
    isSale && showReturnAmount && { is: 'returned', label: '退货合计', amount: saleAmounts(bill).returned },
    showOtherFee && { is: 'fees', label: '费用合计', amount: fees },
    showOtherFee && { is: 'odd', label: '抹零金额', amount: bill.eraseOddAmount ?? '' },
    { is: 'due', label: isSale ? '应收合计' : '退货合计', amount: due },
  ]
  return showReceiveAmountSum ? sums.filter(sum => sum !== false) : []
}
