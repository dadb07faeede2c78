import type { Stage, Step, StoredBill } from '../../bills/billType'
import type { Severity } from '../../bills/checks'
import type { Finding } from '../../kit/envelope'
import type { Tenant } from '../../system/tenants'
import type { Line } from '@/api/bill'
import { addsUp, findings, shortages } from '../../bills/checks'
import { sumOf } from '../../kit/amounts'
import { Refusal } from '../../kit/envelope'
import { ledgerOf } from '../../ledger/ledger'
import { goodsOf } from '../../master/goods'
import { pricesOf } from '../../master/prices'
import { saleTypes } from '../../master/saleTypes'
import { setupOf } from '../../system/setup'

const FLOOR_PRICE = '2'
const TO_BE_PAID = 1

const KEYS = {
  lowPrice: { save: 'promptSaleSaveGoodsLowBasePrice', approve: 'prohibitSaleAuditGoodsLowBasePrice', effect: 'prohibitSaleEffectGoodsLowBasePrice' },
  negativeProfit: { save: 'promptSaleSaveNegGrossProfit', approve: 'prohibitSaleAuditNegGrossProfit', effect: 'prohibitSaleEffectNegGrossProfit' },
}

function severityOf(tenant: Tenant, subject: keyof typeof KEYS, stage: Stage): Severity {
  const isSet = setupOf(tenant)[KEYS[subject][stage]]
  if (stage === 'save')
    return isSet ? 'warn' : 'pass'
  return isSet ? 'block' : 'warn'
}

function isBelowFloor(tenant: Tenant, line: Line): boolean {
  if (!saleTypes.find(line.saleSpecialCode || '1').isCompareBasePrice || !(Number(line.unitQuantity) > 0))
    return false
  const floor = pricesOf(goodsOf(tenant).find(line.goodsId), undefined, undefined, line.unitType)
    .find(({ fixedPricetypeId }) => fixedPricetypeId === FLOOR_PRICE)
  return Boolean(floor?.price) && Number(line.unitPrice) < floor!.price
}

export function requireCustomer({ customerId }: StoredBill): void {
  if (!customerId)
    throw new Refusal('请先选择客户')
}

/** A phone that has calculated wrongly, or an old one, must not book wrong amounts. */
export function checkSums(bill: StoredBill, { sent }: Step): void {
  for (const line of bill.billDetail) {
    const isCleared = saleTypes.find(line.saleSpecialCode || '1').isAmountClearing
    if (!addsUp(line) || Number(line.saleAmount) !== (isCleared ? 0 : Number(line.unitAmount)))
      throw new Refusal(`【${line.name}】的数量或金额不符，请重新录入`)
  }
  if (sent?.receivableAmount !== undefined && Number(sent.receivableAmount) !== bill.receivableAmount)
    throw new Refusal('单据应收金额与商品、费用合计不符，请重新保存')
}

export function checkStock({ id, billDetail, saleBookingId = '' }: StoredBill, { tenant, stage }: Step): Finding[] {
  // The stock that the sale's own order has locked is free for the sale.
  const locked = ledgerOf(tenant).madeBy(saleBookingId).filter(({ book }) => book === 'stock').map(({ of, item = '', amount }) => ({ goodsId: item, warehouseId: of, quantity: amount }))
  return stage === 'effect' || setupOf(tenant).isSalingSaveLockStock ? shortages(tenant, id, [...billDetail, ...locked]) : []
}

export function checkPrices({ billDetail }: StoredBill, { tenant, stage }: Step): Finding[] {
  const judged = billDetail.filter(({ saleSpecialCode }) => saleTypes.find(saleSpecialCode || '1').isJudgeNegativeGrossProfit)
  const profit = sumOf(judged, ({ saleAmount, costAmount }) => Number(saleAmount) - Number(costAmount))
  const tooCheap = billDetail.filter(line => isBelowFloor(tenant, line))
  return [
    ...findings(severityOf(tenant, 'lowPrice', stage), '低于底价', tooCheap.map(({ name }) => `【${name}】的价格低于底价`)),
    ...findings(severityOf(tenant, 'negativeProfit', stage), '毛利为负', profit < 0 ? ['单据毛利为负'] : []),
  ]
}

export function checkPaidOnline({ billPayState }: StoredBill, { stage }: Step): Finding[] {
  return findings(stage === 'effect' ? 'warn' : 'pass', '在线收款', billPayState === TO_BE_PAID ? ['在线收款尚未支付'] : [])
}
