import type { Gate } from '../../../trade/types'
import type { BuyingTrade } from '../trade'
import type { Bill, StockQuery } from '@/api/bill'
import { omit } from 'es-toolkit'
import { computed, watch } from 'vue'
import { toast } from '@/common/utils/toast'
import { beforePrinting } from '../../../edit/buttons'
import { useEdit } from '../../../edit/useEdit'
import { calcCost, figure } from '../../../lines/calculation'
import { stockOf } from '../../../trade/stock'
import { PURCHASE_DATASOURCE_TYPE } from '../constants'
import { buyingOriginOf, isOnTheSpot } from '../origin'
import { hasRebates } from '../rebates'
import { supplierChange } from '../suppliers'
import { buyingBar, editButtons, useBuyingMenu } from './buttons'

const hasLines: Gate = ({ bill }) => {
  if (!bill.billDetail.length)
    toast('请选择商品')
  return bill.billDetail.length > 0
}

/** This page asks for stock and costs by the big unit, whatever the lines have. */
function askingByBigUnit(trade: BuyingTrade): BuyingTrade {
  const { api } = trade
  const big = (lines: StockQuery[]) => lines.map((line): StockQuery => ({ ...line, unitType: 1 }))
  return {
    ...trade,
    api: {
      ...api,
      queryGoodsStock: lines => api.queryGoodsStock(big(lines)),
      queryGoodsCostPrice: lines => api.queryGoodsCostPrice(big(lines)),
      queryGoodsBatchException: lines => api.queryGoodsBatchException(big(lines)),
    },
  }
}

/** Asks for the current stock and costs. Resolves with a function that writes them into the lines, unless the warehouse has changed by then. */
async function latestStock({ api }: BuyingTrade, { billDetail, warehouseId }: Bill) {
  const asked = billDetail.map(({ id, goodsId }) => ({ id, goodsId, warehouseId }))
  const [stocks, costs] = await Promise.all([api.queryGoodsStock(asked), api.queryGoodsCostPrice(asked), api.queryGoodsBatchException(asked)])
  const costOf = new Map(costs?.map(entry => [entry.id, entry]))

  return (bill: Bill) => {
    for (const line of bill.warehouseId === warehouseId ? bill.billDetail : []) {
      const known = { id: line.id, ...stockOf(line, stocks), ...costOf.get(line.id) }
      // The answer may repeat the unit that was asked for: the line keeps its own.
      calcCost(Object.assign(line, omit(known, ['id']), { unitType: line.unitType }))
    }
  }
}

/** The edit page of a saved purchase or return, or of a copy. `gates` are those that only this type of bill has. */
export function useBuyingEdit(own: BuyingTrade, gates: Gate[] = []) {
  const trade = askingByBigUnit(own)

  const page = useEdit(trade, {
    isAllowed: ({ bill, permissions, place, isCopy }) => isCopy || permissions.update || isOnTheSpot(bill, place),
    loaded: (bill, isCopy) => isCopy ? { ...bill, dataSourceType: PURCHASE_DATASOURCE_TYPE.APP } : bill,
    party: supplierChange(),
    gates: [hasLines, hasRebates, ...gates],
    complete: async bill => ({ ...bill, billPayment: bill.billPayment?.filter(({ paymentAmount }) => figure(paymentAmount)) }),
    mayAdd: bill => !buyingOriginOf(bill).hasFixedGoods,
    mayCopy: (line, bill) => !line.busiOrderGoodsId && !buyingOriginOf(bill).isSpecialFixedOrder,
    bar: page => buyingBar(page, editButtons),
    menu: useBuyingMenu(trade),
    prints: beforePrinting,
  })

  watch(() => page.state, async () => {
    if (!page.bill.billDetail.length)
      return
    // After a failure, which the request layer has shown, the lines stay as they were loaded.
    const write = await latestStock(trade, page.bill).catch(failure => console.warn('stock', failure))
    if (write)
      page.update(() => write(page.bill))
  })

  /** Supplier, warehouse and handler can't be changed: they were fixed before the bill was made. */
  const isLocked = computed(() => Boolean(page.bill.purchaseOrderId) || isOnTheSpot(page.bill, page.place))

  return { page, isLocked }
}
