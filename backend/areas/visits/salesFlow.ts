import type { Context } from 'hono'
import type { ListQuery } from '../../kit/records'
import type { Session } from '../../system/session'
import type { SoldLine } from '../sale/soldLines'
import type { FlowLine, FlowSummary } from '@/api/visit'
import { groupBy } from 'es-toolkit'
import { Hono } from 'hono'
import { imageOf } from '../../bills/lineView'
import { APPROVED, DRAFT, EFFECTIVE, USUAL_STATES } from '../../bills/states'
import { answer, bodyOf } from '../../kit/envelope'
import { Records } from '../../kit/records'
import { goodsOf } from '../../master/goods'
import { unitText } from '../../master/units'
import { warehousesOf } from '../../master/warehouses'
import { dictText } from '../../system/dictionaries'
import { soldLines, sumsOf } from '../sale/soldLines'
import { daysSince } from './times'

const ANY_STATE = Object.keys(USUAL_STATES).filter(state => Number(state) !== DRAFT)

/** `usualStates` are the states of the bills that count when the query names none. */
function boughtLines(c: Context<Session>, { customerId, keywords, ...data }: Record<string, unknown>, usualStates: unknown[]): SoldLine[] {
  const state = Array.isArray(data.state) && data.state.length ? data.state : usualStates
  return soldLines(c.var.tenant, { ...data, customerIds: [customerId], state })
    .filter(({ line }) => [line.code, line.name, line.remarks].some(text => (text ?? '').includes(String(keywords ?? ''))))
}

function goodsFacts(c: Context<Session>, goodsId: string) {
  const goods = goodsOf(c.var.tenant).find(goodsId)
  return { goods, shown: { goodsName: goods.name, goodsSpecs: goods.goodsSpecs, defaultImage: imageOf(c, goods) } }
}

function flowLine(c: Context<Session>, { id, bill, line, warehouseId, unitQuantity, amount }: SoldLine): FlowLine & { id: string } {
  return {
    id,
    ...goodsFacts(c, line.goodsId).shown,
    billNo: bill.billNo ?? '',
    billState: bill.billState,
    billStateName: dictText('bill_state', bill.billState) ?? '',
    handledName: bill.handledName,
    billTime: bill.businessTime ?? '',
    warehouseName: warehousesOf(c.var.tenant).rows.find(warehouse => warehouse.id === warehouseId)?.name,
    unitBarcode: line.barcode,
    unitPrice: Number(line.unitPrice ?? 0),
    unitQuantity,
    unitName: line.unitName ?? '',
    unitAmount: amount,
  }
}

function summary(c: Context<Session>, lines: SoldLine[]): FlowSummary & { id: string } {
  const [{ goodsId, bill: { businessTime = '' } }] = lines
  const { goods, shown } = goodsFacts(c, goodsId)
  const { quantity, amount, profit, rate } = sumsOf(lines)
  return {
    id: goodsId,
    ...shown,
    smallUnitBarcode: goods.smallUnitBarcode,
    netSaleQuantityAssist: unitText(quantity, goods.unitList),
    netSaleAmount: amount,
    netGrossProfitAmount: profit,
    netGrossProfitRate: rate,
    lastTradeTime: businessTime,
    intervalDays: daysSince(businessTime),
  }
}

/** What one customer has bought. */
export const salesFlow = new Hono<Session>()
  .post('/report/app/sale/goods/detail', async (c) => {
    const { data = {}, page } = await bodyOf<ListQuery>(c)
    return answer(c, new Records(boughtLines(c, data, ANY_STATE).map(line => flowLine(c, line))).page({ page }))
  })
  .post('/report/app/sale/goods/aggr', async (c) => {
    const query = await bodyOf<ListQuery>(c)
    const byGoods = groupBy(boughtLines(c, query.data ?? {}, [EFFECTIVE, APPROVED]), ({ goodsId }) => goodsId)
    return answer(c, new Records(Object.values(byGoods).map(lines => summary(c, lines)), { filters: {
      beginGrossProfit: ({ netGrossProfitRate }, least) => Number(netGrossProfitRate) >= Number(least),
      endGrossProfit: ({ netGrossProfitRate }, most) => Number(netGrossProfitRate) <= Number(most),
    } }).page(query))
  })
