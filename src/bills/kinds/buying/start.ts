import type { LaunchOptions, Start } from '../../start/useCreate'
import type { Trade } from '../../trade/types'
import type { Bill } from '@/api/bill'
import type { SelectorParams } from '@/composables/selector/params'
import { getUserInfo } from '@/common/utils/auth'
import { selectorUrl } from '@/composables/selector/params'
import { leftQuestion } from '../../core/leftWork'
import { PURCHASE_DATASOURCE_TYPE } from './constants'
import { originOf } from './origin'

const { APP, CAR, VISIT } = PURCHASE_DATASOURCE_TYPE

/** A bill that begins there has no goods yet. All others bring theirs from a document. */
const BEGINNINGS: number[] = [APP, CAR, VISIT]

/** What the launch says about the header; the rest stays as the server has prepared it. */
function headerOf(bill: Bill, { dataSourceType = APP, dataSourceId = '', supplier, warehouse }: LaunchOptions) {
  const { departmentId = '', departmentName = '' } = (originOf({ dataSourceType }).isOnTheRoad ? getUserInfo()?.user : bill) ?? {}
  return {
    dataSourceType,
    dataSourceTypeName: 'APP录入',
    dataSourceId,
    supplierId: supplier?.id ?? bill.supplierId ?? '',
    supplierName: supplier?.name ?? bill.supplierName ?? '',
    warehouseId: warehouse?.id ?? bill.warehouseId ?? '',
    warehouseName: warehouse?.name ?? bill.warehouseName ?? '',
    departmentId,
    departmentName,
  }
}

/** Supplier and warehouse lead to the goods. On the road, what is known already is passed over. */
function firstPage({ names: { keys, goods } }: Trade, bill: Bill, hasWarehouse: boolean, isNew: boolean): string {
  const step: SelectorParams = { destType: 'navigate', type: 'purchase', goodsStorageKey: keys.add }
  const toWarehouse: SelectorParams = { ...step, destUrl: goods.page, storageKey: keys.warehouse, defaultQueryParam: { status: false } }
  if (bill.supplierId && originOf(bill).isOnTheRoad)
    return hasWarehouse ? goods.page : selectorUrl('warehouse', toWarehouse)

  const qwh = isNew ? 1 : 0
  return selectorUrl('supplier', {
    ...step,
    destUrl: '/pages/components/warehouse/index',
    destParams: toWarehouse,
    isShowMore: true,
    isShowAdd: false,
    isPrompt: true,
    promptContent: '更换供应商，会根据是否关联品牌，清空所选商品或更新商品价格，是否确认？',
    storageKey: keys.party,
    defaultQueryParam: { status: false, isQueryWarehouse: qwh, needSalesManDept: true, qwh },
    placeholder: '供应商编号/名称/电话/联系人',
  })
}

/** Purchases and returns begin alike. */
export function startOf(trade: Trade): Start {
  return {
    trade,
    question: leftQuestion(trade.cat),
    isBegun: ({ supplierId, dataSourceType }) => Boolean(supplierId) && Number(dataSourceType) === APP,
    placeOf: ({ dataSourceType = APP }) => dataSourceType === APP ? '' : String(dataSourceType),
    enter(bill, options, isNew) {
      if (isNew)
        Object.assign(bill, headerOf(bill, options))
      const hasWarehouse = Boolean(isNew ? options.warehouse?.id : bill.warehouseId)
      return BEGINNINGS.includes(Number(bill.dataSourceType)) ? firstPage(trade, bill, hasWarehouse, isNew) : trade.names.pages.goodsList
    },
  }
}
