import type { Context } from 'hono'
import type { StoredBill } from '../../bills/billType'
import type { Session } from '../../system/session'
import type { CompletionQuery, Num, WantedLine } from '@/api/bill'
import { Hono } from 'hono'
import { CATS } from '../../../src/common/config/bills'
import { saleHistory } from '../../bills/history'
import { saleLine } from '../../bills/lines'
import { shownLine } from '../../bills/lineView'
import { listOf } from '../../bills/lists'
import { typeOf } from '../../bills/registry'
import { billsOf } from '../../bills/store'
import { rounded, sumOf, times } from '../../kit/amounts'
import { answer, bodyOf } from '../../kit/envelope'
import { newId } from '../../kit/make'
import { customersOf } from '../../master/customers'
import { goodsOf } from '../../master/goods'
import { entriesOf } from '../../system/dictionaries'
import { recordRoutes } from '../../system/recordRoutes'
import { directionOf } from './soldLines'

/** Goods that bring others along for nothing: one of them for each `units` small units. */
const companions = [{ of: '洞庭春浓香白酒', units: 6, bring: '江畔年货礼盒' }]

function percent(part: number, whole: number): string {
  return whole ? `${times(2, part, 100, 1 / whole).toFixed(2)}%` : ''
}

/** What the lines of a bill add to the sales: those of a return take away. */
function netLines(bill: StoredBill) {
  const net = (figure?: Num) => Number(figure || 0) * directionOf(bill)
  return bill.billDetail.map(({ quantity, saleAmount, grossProfitAmount, subsidyAmount }) =>
    ({ quantity: net(quantity), saleAmount: net(saleAmount), grossProfitAmount: net(grossProfitAmount), subsidyAmount: net(subsidyAmount) }))
}

export async function relatedGoods(c: Context<Session>) {
  const { tenant } = c.var
  const { comegoId, goodsInfo } = await bodyOf<CompletionQuery>(c)
  const customer = customersOf(tenant).find(comegoId)
  const goods = goodsOf(tenant)
  return answer(c, goodsInfo.flatMap(({ goodsId, warehouseId, unitQuantity, unitConvert = 1 }) => {
    const companion = companions.find(({ of }) => of === goods.find(goodsId).name)
    const count = companion ? Math.trunc(Number(unitQuantity) * Number(unitConvert) / companion.units) : 0
    if (!companion || !count)
      return []
    const { id } = goods.rows.find(({ name }) => name === companion.bring)!
    const wanted: WantedLine = { id: newId(), goodsId: id, warehouseId, unitType: 0, unitQuantity: count, isGift: true }
    return { ...shownLine(c, saleLine(tenant, customer, wanted), customer), associatedFlag: true }
  }))
}

/** What only sale bills and sale returns have. */
export const sales = new Hono<Session>()
  .route('/', recordRoutes(c => saleHistory(c.var.tenant), { list: '/bill/sale/history/list/page' }))
  .post('/bill/sale/appAggr', async (c) => {
    const found = listOf(c.var.tenant, typeOf(CATS.SALE.id)).filter(await bodyOf(c))
    const lines = found.flatMap(netLines)
    const profit = rounded(sumOf(lines, ({ grossProfitAmount }) => grossProfitAmount))
    const subsidy = rounded(sumOf(lines, ({ subsidyAmount }) => subsidyAmount))
    const amount = rounded(sumOf(lines, ({ saleAmount }) => saleAmount))
    const states = entriesOf('bill_state')
    return answer(c, {
      billGrossProfitAmount: rounded(profit - subsidy),
      billGrossProfitRate: percent(profit - subsidy, amount),
      subsidyAmount: subsidy,
      grossProfitAmount: profit,
      grossProfitRate: percent(profit, amount),
      billStateAggr: states.map(({ itemValue, itemText }) => {
        const bills = found.filter(({ billState }) => String(billState) === itemValue)
        return {
          billStateName: itemText,
          billStateCount: bills.length,
          billStateAmount: rounded(sumOf(bills, ({ receivableAmount }) => receivableAmount)),
          billStateReturnAmount: rounded(sumOf(bills.flatMap(netLines).filter(({ quantity }) => quantity < 0), ({ saleAmount }) => saleAmount)),
        }
      }),
    })
  })
  .post('/bill/sale/associated/goods/auto/complete', relatedGoods)
  .post('/bill/sale/receipt/save', async (c) => {
    const { id, receipt } = await bodyOf<{ id: string, receipt: string }>(c)
    Object.assign(billsOf(c.var.tenant).find(id), { receipt })
    return answer(c)
  })
