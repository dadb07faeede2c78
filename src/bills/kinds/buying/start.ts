import type { Start } from '../../start/useCreate'
import type { BuyingTrade } from './trade'
import type { SelectorParams } from '@/composables/selector/params'
import { FROM_APP } from '../../core/sources'
import { buyingOriginOf } from './origin'

/** Supplier and warehouse are chosen before the goods. On a visit or from the car, the user isn't asked for what is known already. */
export function startOf(trade: BuyingTrade): Start {
  const { keys } = trade.names
  const told: SelectorParams = { type: 'purchase', goodsStorageKey: keys.add }

  return {
    trade,
    header: { dataSourceTypeName: FROM_APP.dataSourceTypeName },
    steps(bill, isNew, { warehouse }) {
      const toWarehouse = { selector: 'warehouse' as const, params: { ...told, storageKey: keys.warehouse, defaultQueryParam: { status: false } } }
      if (bill.supplierId && buyingOriginOf(bill).isOnTheRoad)
        return (isNew ? warehouse?.id : bill.warehouseId) ? [] : [toWarehouse]

      const qwh = isNew ? 1 : 0
      const params: SelectorParams = {
        ...told,
        isShowMore: true,
        isShowAdd: false,
        isPrompt: true,
        promptContent: '更换供应商，会根据是否关联品牌，清空所选商品或更新商品价格，是否确认？',
        storageKey: keys.party,
        defaultQueryParam: { status: false, isQueryWarehouse: qwh, needSalesManDept: true, qwh },
        placeholder: '供应商编号/名称/电话/联系人',
      }
      return [{ selector: 'supplier', params }, toWarehouse]
    },
  }
}
