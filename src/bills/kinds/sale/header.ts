import type { Place } from '../../trade/place'
import type { Sum } from '../../trade/sums'
import type { Bill } from '@/api/bill'
import { saleAmounts } from '../selling/amounts'
import { SALE_ORDER_TYPE } from '../selling/constants'
import { isOnTheSpot, originOf } from '../selling/origin'

/** A field of the header that the source of a bill may have settled; "delivery" is who drives and who carries. */
type SettledField = 'customer' | 'warehouse' | 'handledBy' | 'deliveryMethod' | 'delivery'

/** What can be added to a saved bill. */
interface Additions {
  goods: boolean
  /** Goods that the server knows to go with others. */
  related: boolean
  copies: boolean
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
