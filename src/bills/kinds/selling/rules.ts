import type { Place } from '../../trade/place'
import type { Sum } from '../../trade/sums'
import type { Bill } from '@/api/bill'
import { getBusiSetup } from '@/common/utils/auth'
import { SETTLED_STATES } from '../../core/actions'
import { ORDER_SOURCES, SALE_DATASOURCE_TYPE, SALE_ORDER_TYPE } from './constants'
import { isOnTheSpot, originOf } from './origin'

/** "delivery" is who drives and who carries. */
type HeaderPart = 'customer' | 'warehouse' | 'handledBy' | 'deliveryMethod' | 'delivery'

/** What the user can see and change on a sale or a return. Most of it depends on where the bill came from. */
interface Rules {
  /** The parts of the header that can't be changed. */
  fixed: HeaderPart[]
  takesGoods: boolean
  /** Related goods can be added: the server knows which ones go with those on the bill. */
  takesRelated: boolean
  /** Its lines can be copied. */
  copies: boolean
  /** The customer can refuse goods. */
  refuses: boolean
  sums: Sum['is'][]
  showsSettlement: boolean
}

const { VISIT, DEFINE_ORDER, SPECIAL_ORDER, EXHIBIT, MARKET_SIGN, PREPAID_SALE_IN, SALE_IN } = SALE_DATASOURCE_TYPE

const PAID_ORDERS: number[] = [DEFINE_ORDER, SPECIAL_ORDER]
const PROMISES: number[] = [EXHIBIT, MARKET_SIGN]

const only = <Key extends string>(chosen: Record<Key, boolean>) => (Object.keys(chosen) as Key[]).filter(key => chosen[key])

/** The order's money is earmarked for the goods that it names: no others can be added. */
function isForNamedGoods({ busiType, scopeType }: Bill): boolean {
  return String(busiType) === String(SALE_ORDER_TYPE.SPECIAL) && String(scopeType) === '0'
}

/** Some tenants settle a bill when it takes effect: before, there is nothing to see. */
export function showsPayments({ billState }: Bill, { page }: Place): boolean {
  return !getBusiSetup()?.allowSettleSaleEffect || (page === 'detail' && SETTLED_STATES.includes(billState))
}

function usualRules(bill: Bill, place: Place): Rules {
  const { isOrder, isSpecialFixedOrder, isCar, isMarketIn, isExhibitIn } = originOf(bill)
  const isFixed = isOnTheSpot(bill, place)
  const isFree = !isSpecialFixedOrder && !isExhibitIn
  return {
    fixed: only({
      customer: isFixed || isOrder || isExhibitIn || Boolean(bill.billPayState),
      warehouse: place.page === 'edit' && isFixed,
      handledBy: isFixed || isOrder || isMarketIn,
      deliveryMethod: isCar,
      delivery: Boolean(bill.deliveryBillId),
    }),
    takesGoods: String(bill.busiType) !== String(SALE_ORDER_TYPE.FIXED) && !isForNamedGoods(bill) && !isExhibitIn,
    takesRelated: !isOrder && !isExhibitIn,
    copies: isFree,
    refuses: false,
    sums: only({ plain: true, returned: !isOrder && !isExhibitIn, fees: isFree, odd: isFree, due: isFree }),
    showsSettlement: isFree && showsPayments(bill, place),
  }
}

/** What a driver can see and change. */
function rulesAtTheDoor(bill: Bill, { isDelivered = false }: Place): Rules {
  const isFrom = (...sources: number[]) => sources.includes(Number(bill.dataSourceType))
  const isOwn = !isFrom(...ORDER_SOURCES, ...PROMISES, PREPAID_SALE_IN, SALE_IN)
  const takesReturns = !isFrom(...ORDER_SOURCES, ...PROMISES)
  const hasSums = !isFrom(...PAID_ORDERS, ...PROMISES, PREPAID_SALE_IN)
  const isFree = hasSums && !isFrom(VISIT)
  const isCustomerFixed = isDelivered || !isOwn
  return {
    fixed: only({ customer: isCustomerFixed, warehouse: isDelivered, handledBy: isFrom(...ORDER_SOURCES, MARKET_SIGN), deliveryMethod: true, delivery: true }),
    takesGoods: !isDelivered && !isFrom(DEFINE_ORDER, ...PROMISES, PREPAID_SALE_IN) && !isForNamedGoods(bill),
    takesRelated: isOwn,
    copies: !isDelivered && isCustomerFixed,
    refuses: isDelivered && takesReturns,
    sums: only({ plain: hasSums, returned: hasSums && takesReturns, fees: isFree, odd: isFree, due: hasSums }),
    showsSettlement: !isFrom(...PAID_ORDERS, PREPAID_SALE_IN) && !getBusiSetup()?.allowSettleSaleEffect,
  }
}

export function rulesOf(bill: Bill, place: Place): Rules {
  return place.page === 'door' ? rulesAtTheDoor(bill, place) : usualRules(bill, place)
}
