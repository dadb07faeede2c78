import type { LaunchOptions, Start } from '../../start/useCreate'
import type { Trade } from '../../trade/types'
import type { Bill } from '@/api/bill'
import type { SelectorParams } from '@/composables/selector/params'
import { getUserInfo } from '@/common/utils/auth'
import { storage } from '@/common/utils/storage'
import { selectorUrl } from '@/composables/selector/params'
import { getGoodsSetup } from '../../choosing/goodsSetup'
import { leftQuestion } from '../../core/leftWork'
import { CUSTOMER_PROMPT } from '../selling/customers'
import { SALE_DATASOURCE_TYPE, SALE_KEYS } from './constants'
import { originOf } from './origin'
import { sale } from './trade'

const { APP, CAR, VISIT } = SALE_DATASOURCE_TYPE

/** A bill that begins there has no goods yet. All others bring theirs from a document. */
const BEGINNINGS: number[] = [APP, CAR, VISIT]

/** What the launch says about the header; the rest stays as the server has prepared it. */
function headerOf(bill: Bill, { dataSourceType = APP, dataSourceId = '', customer, warehouse }: LaunchOptions): Partial<Bill> {
  const { isVisit, isCar } = originOf({ dataSourceType })
  const { departmentId = '', departmentName = '' } = (isVisit || isCar ? getUserInfo()?.user : bill) ?? {}
  const party = customer?.id === undefined ? { id: bill.customerId, name: bill.customerName } : customer
  const store = warehouse?.id === undefined ? { id: bill.warehouseId, name: bill.warehouseName } : warehouse
  return {
    dataSourceType,
    dataSourceId,
    customerId: party.id ?? '',
    customerName: party.name ?? '',
    warehouseId: store.id ?? '',
    warehouseName: store.name ?? '',
    departmentId,
    departmentName,
  }
}

/** Where a type notes its category and keeps the settings of its goods page, and what else its page of customers is told. */
interface Places {
  catKey: string
  setupKey: string
  selector?: SelectorParams
}

const OF_SALES: Places = { catKey: SALE_KEYS.SALE_BILL_CAT, setupKey: SALE_KEYS.SALE_GOODS_SELECT_SETUP }

/** The choice of customer and warehouse that leads to the goods. What is known already is passed over. */
function firstPage({ names: { keys, goods } }: Trade, { customerId, warehouseId, dataSourceType }: Bill, isNew: boolean, promptContent: string, places: Places): string {
  const toWarehouse: SelectorParams = {
    destUrl: goods.page,
    destType: 'navigate',
    toDest: Boolean(warehouseId),
    storageKey: keys.warehouse,
    defaultQueryParam: { status: false },
  }
  const { isVisit, isCar } = originOf({ dataSourceType })
  if (customerId && (isVisit || isCar))
    return warehouseId ? goods.page : selectorUrl('warehouse', toWarehouse)

  const isWarehouseSettled = getGoodsSetup(places.setupKey).skipWarehouse && Boolean(warehouseId)
  // The customer's own warehouse is only asked for where it can still count.
  const withWarehouse = isNew && !isWarehouseSettled ? 1 : 0
  return selectorUrl('customer', {
    destType: 'navigate',
    ...isWarehouseSettled
      ? { destUrl: goods.page, destParams: {} }
      : { destUrl: '/pages/components/warehouse/index', destParams: toWarehouse },
    toDest: Boolean(customerId),
    isShowMore: true,
    isPrompt: true,
    promptContent,
    storageKey: keys.party,
    defaultQueryParam: { status: false, isQueryWarehouse: withWarehouse, needSalesManDept: true, qwh: withWarehouse },
    placeholder: '客户名称/客户编号/联系电话',
    ...places.selector,
  })
}

/** Sales, returns and orders begin alike. */
export function startOf(trade: Trade, customerPrompt: string, places = OF_SALES): Start {
  return {
    trade,
    question: leftQuestion(trade.cat),
    isBegun: ({ dataSourceType }) => Number(dataSourceType) === APP,
    placeOf: ({ dataSourceType = APP }) => dataSourceType === APP ? '' : String(dataSourceType),
    enter(bill, options, isNew) {
      if (isNew)
        Object.assign(bill, headerOf(bill, options))
      storage.set(places.catKey, trade.cat)
      return BEGINNINGS.includes(Number(bill.dataSourceType))
        ? firstPage(trade, bill, isNew, customerPrompt, places)
        : trade.names.pages.goodsList
    },
  }
}

export const saleStart = startOf(sale, CUSTOMER_PROMPT)
