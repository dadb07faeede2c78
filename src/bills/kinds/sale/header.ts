import type { Place } from '../../trade/place'
import type { Sum } from '../../trade/sums'
import type { Bill } from '@/api/bill'
import { getBusiSetup } from '@/common/utils/auth'
import { calc } from '@/common/utils/calc'
import { SETTLED_STATES } from '../../core/actions'
import { figure } from '../../lines/calculation'
import { sumInCents, sumOf } from '../../lines/sum'
import { SALE_ORDER_TYPE } from './constants'
import { isOnTheSpot, originOf } from './origin'

/** What a bill comes to. */
interface Amounts {
  goods: number
  /** Goods that come back, a negative amount. */
  returned: number
  fees: number
  total: number
  /** The total without the odd amount that is let off. */
  due: number
}

/** A field of the header that the source of a bill may have settled; "delivery" is who drives and who carries. */
type SettledField = 'customer' | 'warehouse' | 'handledBy' | 'deliveryMethod' | 'delivery'

/** What can be added to a saved bill. */
interface Additions {
  goods: boolean
  /** Goods that the server knows to go with others. */
  related: boolean
  copies: boolean
}

/** A lone "-" that is being typed counts as nothing yet. */
export function saleAmounts({ billDetail, billAssist, eraseOddAmount }: Bill): Amounts {
  const lines = billDetail.map(({ saleAmount }) => figure(saleAmount))
  const goods = sumOf(lines.filter(amount => amount > 0))
  const returned = sumOf(lines.filter(amount => amount < 0))
  const fees = sumInCents((billAssist ?? []).map(({ costAmount }) => costAmount))
  const total = calc(sumOf([goods, returned, fees])).to2()
  return { goods, returned, fees, total, due: calc(total).minus(figure(eraseOddAmount)).to2() }
}

export function saleSums(bill: Bill): Sum[] {
  const { isOrder, isSpecialFixedOrder, isExhibitIn } = originOf(bill)
  const { goods, returned, fees, due } = saleAmounts(bill)
  const isFree = !isSpecialFixedOrder && !isExhibitIn
  const sums: (Sum | false)[] = [
    { is: 'plain', label: '销售合计', amount: goods },
    isSpecialFixedOrder && { is: 'plain', label: '可发货金额', amount: bill.shippableAmount ?? 0 },
    !isOrder && !isExhibitIn && { is: 'returned', label: '退货合计', amount: returned },
    isFree && { is: 'fees', label: '费用合计', amount: fees },
    isFree && { is: 'odd', label: '抹零金额', amount: bill.eraseOddAmount ?? '' },
    isFree && { is: 'due', label: '应收合计', amount: due },
  ]
  return sums.filter(sum => sum !== false)
}

/** Where a bill came from, and whether it is paid online already, fixes parts of its header. */
export function settledOnSale(bill: Bill, place: Place): SettledField[] {
  const { isOrder, isCar, isMarketIn, isExhibitIn } = originOf(bill)
  const isFixed = isOnTheSpot(bill, place)
  const settled: [SettledField, boolean][] = [
    ['customer', isFixed || isOrder || isExhibitIn || Boolean(bill.billPayState)],
    ['warehouse', place.page === 'edit' && isFixed],
    ['handledBy', isFixed || isOrder || isMarketIn],
    ['deliveryMethod', isCar],
    ['delivery', Boolean(bill.deliveryBillId)],
  ]
  return settled.filter(([, isSettled]) => isSettled).map(([field]) => field)
}

export function additionsTo(bill: Bill): Additions {
  const { isOrder, isSpecialFixedOrder, isExhibitIn } = originOf(bill)
  const ofType = (type: number) => String(bill.busiType) === String(type)
  const isClosed = ofType(SALE_ORDER_TYPE.FIXED) || (ofType(SALE_ORDER_TYPE.SPECIAL) && String(bill.scopeType) === '0')
  return {
    goods: !isClosed && !isExhibitIn,
    related: !isOrder && !isExhibitIn,
    copies: !isSpecialFixedOrder && !isExhibitIn,
  }
}

/** Some tenants settle a bill when it takes effect: before, there is nothing to see. */
export function showsSettlement(bill: Bill, { page }: Place): boolean {
  const { isSpecialFixedOrder, isExhibitIn } = originOf(bill)
  const isDue = !getBusiSetup()?.allowSettleSaleEffect || (page === 'detail' && SETTLED_STATES.includes(bill.billState))
  return isDue && !isSpecialFixedOrder && !isExhibitIn
}
