import type { StoredBill } from '../../bills/store'
import type { Finding } from '../../kit/envelope'
import type { Tenant } from '../../system/tenants'
import type { Line } from '@/api/bill'
import BigNumber from 'bignumber.js'
import { CATS } from '../../../src/common/config/bills'
import { billsOf, EFFECTIVE } from '../../bills/store'
import { sumOf, times } from '../../kit/amounts'
import { finding, Refusal } from '../../kit/envelope'
import { stockOf } from '../../ledger/stock'
import { goodsOf } from '../../master/goods'
import { pricesOf } from '../../master/prices'
import { saleTypes } from '../../master/saleTypes'
import { warehousesOf } from '../../master/warehouses'
import { setupOf } from '../../system/setup'
import { ship } from '../orders/shipping'

const FLOOR_PRICE = '2'
const TO_BE_PAID = 1

/** What an action does to a bill: each has rules of its own in the tenant's setup. */
export type Stage = 'save' | 'approve' | 'effect'

/** How far the tenant lets a finding go: it is passed over, it warns, or it blocks. */
type Rule = 'pass' | 'warn' | 'block'

const KEYS = {
  lowPrice: { save: 'promptSaleSaveGoodsLowBasePrice', approve: 'prohibitSaleAuditGoodsLowBasePrice', effect: 'prohibitSaleEffectGoodsLowBasePrice' },
  negativeProfit: { save: 'promptSaleSaveNegGrossProfit', approve: 'prohibitSaleAuditNegGrossProfit', effect: 'prohibitSaleEffectNegGrossProfit' },
}

function ruleOf(tenant: Tenant, subject: keyof typeof KEYS, stage: Stage): Rule {
  const isSet = setupOf(tenant)[KEYS[subject][stage]]
  if (stage === 'save')
    return isSet ? 'warn' : 'pass'
  return isSet ? 'block' : 'warn'
}

function stockRule(tenant: Tenant, stage: Stage): Rule {
  const { enableNegStck, promptNegStck, isSalingSaveLockStock } = setupOf(tenant)
  if (stage !== 'effect' && !isSalingSaveLockStock)
    return 'pass'
  if (!enableNegStck)
    return 'block'
  return promptNegStck ? 'warn' : 'pass'
}

function findings(rule: Rule, title: string, texts: string[]): Finding[] {
  return rule === 'pass' ? [] : texts.map(text => finding(text, { title, blocks: rule === 'block' }))
}

function isBelowFloor(tenant: Tenant, line: Line): boolean {
  if (!saleTypes.find(line.saleSpecialCode || '1').isCompareBasePrice || !(Number(line.unitQuantity) > 0))
    return false
  const floor = pricesOf(goodsOf(tenant).find(line.goodsId), undefined, undefined, line.unitType)
    .find(({ fixedPricetypeId }) => fixedPricetypeId === FLOOR_PRICE)
  return Boolean(floor?.price) && Number(line.unitPrice) < floor!.price
}

/** Goods of which more goes out than can be had, all lines taken together. */
function shortages(tenant: Tenant, bill: StoredBill): string[] {
  const wanted = new Map<string, { line: Line, quantity: number }>()
  for (const line of bill.billDetail) {
    const place = `${line.goodsId}/${line.warehouseId}`
    const quantity = (wanted.get(place)?.quantity ?? 0) + Number(line.quantity)
    wanted.set(place, { line, quantity })
  }
  return [...wanted.values()].flatMap(({ line, quantity }) => {
    const { quantity: present, locked } = stockOf(tenant, line.goodsId, line.warehouseId ?? '')
    const warehouse = warehousesOf(tenant).rows.find(({ id }) => id === line.warehouseId)?.name ?? ''
    return quantity > 0 && quantity > present - locked ? `【${line.name}】在${warehouse}的可用库存不足` : []
  })
}

/** A phone that has calculated wrongly, or an old one, must not book wrong amounts. */
function checkSums(bill: StoredBill, receivable: unknown): void {
  for (const line of bill.billDetail) {
    const unitConvert = line.unitConvert || 1
    const readBack = new BigNumber(line.quantity || 0).div(unitConvert).decimalPlaces(3, BigNumber.ROUND_UP).toNumber()
    const isCleared = saleTypes.find(line.saleSpecialCode || '1').isAmountClearing
    const isRight = readBack === Number(line.unitQuantity)
      && (!line.unitPriceIsForward || times(2, line.unitPrice, line.unitQuantity) === Number(line.unitAmount))
      && Number(line.saleAmount) === (isCleared ? 0 : Number(line.unitAmount))
    if (!isRight)
      throw new Refusal(`【${line.name}】的数量或金额不符，请重新录入`)
  }
  const due = bill.receivableAmount ?? 0
  if (receivable !== undefined && Number(receivable) !== due)
    throw new Refusal('单据应收金额与商品、费用合计不符，请重新保存')
}

/**
 * What speaks against an action on a sale bill. `ignoreError` passes what the tenant only warns of.
 * `receivable` is what the app says is due.
 */
export function checkSale(tenant: Tenant, bill: StoredBill, stage: Stage, ignoreError: boolean, receivable?: unknown): void {
  if (bill.billCatId !== CATS.SALE.id)
    return
  checkSums(bill, receivable)
  const profit = sumOf(bill.billDetail.filter(({ saleSpecialCode }) => saleTypes.find(saleSpecialCode || '1').isJudgeNegativeGrossProfit), ({ saleAmount, costAmount }) =>
    Number(saleAmount) - Number(costAmount))
  const found = [
    ...findings(stockRule(tenant, stage), '库存不足', shortages(tenant, bill)),
    ...findings(ruleOf(tenant, 'lowPrice', stage), '低于底价', bill.billDetail.filter(line => isBelowFloor(tenant, line)).map(({ name }) => `【${name}】的价格低于底价`)),
    ...findings(ruleOf(tenant, 'negativeProfit', stage), '毛利为负', profit < 0 ? ['单据毛利为负'] : []),
    ...findings(stage === 'effect' ? 'warn' : 'pass', '在线收款', bill.billPayState === TO_BE_PAID ? ['在线收款尚未支付'] : []),
  ]
  if (found.some(({ isBlockEx }) => isBlockEx) || (found.length && !ignoreError))
    throw new Refusal('单据未通过检查', '5002', found)
}

/** Small units that a bill takes out of the stock; what comes in counts below 0. */
function outgoing({ billCatId }: StoredBill, { quantity }: Line): number {
  const amount = Number(quantity) || 0
  if (billCatId === CATS.SALE.id || billCatId === CATS.PURCHASE_RETURN.id)
    return amount
  return billCatId === CATS.SALE_RETURN.id || billCatId === CATS.PURCHASE.id ? -amount : 0
}

function move(tenant: Tenant, bill: StoredBill, direction: 1 | -1): void {
  for (const line of bill.billDetail) {
    const out = outgoing(bill, line) * direction
    if (out && line.warehouseId)
      stockOf(tenant, line.goodsId, line.warehouseId).quantity -= out
  }
  const order = billsOf(tenant).rows.find(({ id }) => id === bill.saleBookingId)
  if (order)
    ship(tenant, order, bill.billDetail, direction)
}

/** Stock and orders follow a bill into effect, and back out of it. */
export function moveStock(tenant: Tenant, before: StoredBill | undefined, after: StoredBill): void {
  if (before?.billState === EFFECTIVE)
    move(tenant, before, -1)
  if (after.billState === EFFECTIVE)
    move(tenant, after, 1)
}
