import type { Start } from '../../start/useCreate'
import type { SellingTrade } from './trade'
import type { SelectorParams } from '@/composables/selector/params'
import { getGoodsSetup } from '../../choosing/goodsSetup'
import { CUSTOMER_PROMPT } from './customers'
import { originOf } from './origin'

interface Asked {
  /** The question before the user changes the customer: the chosen goods are then repriced or dropped. */
  prompt?: string
  /** What else the page of customers is told. */
  selector?: SelectorParams
}

/** A new bill begins with the choice of customer and warehouse, then of the goods. What is known already isn't asked for. */
export function startOf(trade: SellingTrade, { prompt = CUSTOMER_PROMPT, selector }: Asked = {}): Start {
  const { keys, goodsSettings } = trade.names

  return {
    trade,
    steps({ customerId, warehouseId, dataSourceType }, isNew) {
      const hasWarehouse = Boolean(warehouseId)
      const toWarehouse = { selector: 'warehouse' as const, params: { toDest: hasWarehouse, storageKey: keys.warehouse, defaultQueryParam: { status: false } } }
      const { isVisit, isCar } = originOf({ dataSourceType })
      if (customerId && (isVisit || isCar))
        return hasWarehouse ? [] : [toWarehouse]

      const isSettled = hasWarehouse && getGoodsSetup(goodsSettings.key).skipWarehouse
      // The server is only asked for the customer's default warehouse if a new bill can still take it over.
      const withWarehouse = isNew && !isSettled ? 1 : 0
      const params: SelectorParams = {
        destParams: {},
        toDest: Boolean(customerId),
        isShowMore: true,
        isPrompt: true,
        promptContent: prompt,
        storageKey: keys.party,
        defaultQueryParam: { status: false, isQueryWarehouse: withWarehouse, needSalesManDept: true, qwh: withWarehouse },
        placeholder: '客户名称/客户编号/联系电话',
        ...selector,
      }
      return [{ selector: 'customer', params }, ...isSettled ? [] : [toWarehouse]]
    },
  }
}
