import type { Bill, SaleOrder } from '@/api/bill'
import { navigateTo } from '@/common/utils/navigation'
import { storage } from '@/common/utils/storage'
import { selectorUrl } from '@/composables/selector/params'
import { ORDER_SOURCES, SALE_DATASOURCE_TYPE, SALE_KEYS } from '../selling/constants'
import { NOT_AGREED } from '../selling/customers'
import { originOf } from '../selling/origin'
import { sale } from './trade'

const ORDERED_GOODS = '/pages/sale/components/order-select/order-goods-select'
const STORE_PROMPT = '更换客户，将会根据新客户的类型更新所选商品的价格和折扣信息或者清空所选订单外商品，是否确定要更换客户？'

const OF_ORDER = [
  'busiType',
  'busiTypeName',
  'scopeType',
  'departmentId',
  'departmentName',
  'handledBy',
  'handledName',
  'isWarehouseMulti',
  'shippableAmount',
  'warehouseId',
  'warehouseName',
  'isOffer',
  'customerId',
  'customerName',
  'address',
  'contacter',
  'phone',
  'remarks',
  'attachments',
] as const

/** Clears what was filled in for another customer, another source or other goods. */
const OF_OTHERS = { ...NOT_AGREED, signBillNo: undefined, eraseOddAmount: 0 } satisfies Partial<Bill>

/** Makes the new sale one against `order`. If it is that already, all that the user has entered since stays. */
export function saleAgainst(order: SaleOrder, bill: Bill): Bill {
  if (bill.saleBookingId === order.id)
    return { ...bill, shippableAmount: order.shippableAmount }
  const isOfOtherCustomer = Boolean(bill.saleBookingId) && bill.customerId !== order.customerId
  return {
    ...bill,
    ...OF_OTHERS,
    billDetail: [],
    // A sale of prepaid goods has no fees. Fees that were entered for another order's customer are removed, like his goods.
    ...(isOfOtherCustomer || originOf(order).isSpecialFixedOrder) && { billAssist: [] },
    ...Object.fromEntries(OF_ORDER.map(field => [field, order[field]])),
    saleBookingId: order.id,
    dataSourceId: order.id,
    originalOrderNo: order.billNo,
    dataSourceType: ORDER_SOURCES[Number.parseInt(String(order.busiType))] ?? SALE_DATASOURCE_TYPE.APP,
  }
}

/** Where the goods of an order are chosen. A chain's order asks first which store gets them. */
function orderGoodsUrl(order: SaleOrder, bill: Bill): string {
  const { isSpecialOrder, isCommonOrder } = originOf(order)
  // Money that is earmarked for brands buys any of their goods.
  const isForBrands = isSpecialOrder && Number(order.scopeType) === 1
  const [destUrl, destParamsName] = isForBrands ? [sale.names.goods.page, 'orderId'] : [ORDERED_GOODS, 'id']
  if (!order.isChainCustomers)
    return `${destUrl}?${destParamsName}=${order.id}`

  return selectorUrl('customer', {
    list: bill.customerId === order.customerId ? [] : [sale.party.of(bill)],
    destUrl,
    destParamsName,
    destParams: order.id,
    destType: 'navigate',
    isShowMore: false,
    isPrompt: isCommonOrder || isForBrands || order.billDetail.some(({ priceType }) => priceType === 0),
    promptContent: STORE_PROMPT,
    storageKey: SALE_KEYS.SALE_ORDER_CUSTOMER,
    defaultQueryParam: { status: false, chainCustomerId: [order.customerId] },
    placeholder: '客户名称/客户编号/联系电话',
  })
}

/** Leads on to the goods of the order that the new sale is made from. */
export function toOrderGoodsSelect(order: SaleOrder, bill: Bill): Promise<void> {
  storage.set(SALE_KEYS.SALE_IN_ORDER_DATA, order)
  storage.remove(SALE_KEYS.SALE_ORDER_CUSTOMER)
  return navigateTo(orderGoodsUrl(order, bill))
}
