import type { Finding } from '../kit/envelope'
import type { Tenant } from '../system/tenants'
import type { Stage, StoredBill } from './billType'
import type { Line } from '@/api/bill'
import BigNumber from 'bignumber.js'
import { groupBy } from 'es-toolkit'
import { sumOf, times } from '../kit/amounts'
import { finding, Refusal } from '../kit/envelope'
import { stockOf } from '../ledger/stock'
import { warehousesOf } from '../master/warehouses'
import { setupOf } from '../system/setup'
import { typeOf } from './registry'
import { APPROVED } from './states'
import { knownBill } from './store'

/** How far the tenant lets a finding go: it is passed over, it warns, or it blocks. */
export type Severity = 'pass' | 'warn' | 'block'

export function findings(severity: Severity, title: string, texts: string[]): Finding[] {
  return severity === 'pass' ? [] : texts.map(text => finding(text, { title, blocks: severity === 'block' }))
}

function stockSeverity(tenant: Tenant): Severity {
  const { enableNegStck, promptNegStck } = setupOf(tenant)
  if (!enableNegStck)
    return 'block'
  return promptNegStck ? 'warn' : 'pass'
}

/** Goods of which more goes out than can be had, all lines taken together. Quantities above 0 go out. */
export function shortages(tenant: Tenant, billId: string, lines: Pick<Line, 'goodsId' | 'warehouseId' | 'quantity' | 'name'>[]): Finding[] {
  const places = Object.values(groupBy(lines, ({ goodsId, warehouseId }) => `${goodsId}/${warehouseId}`))
  return findings(stockSeverity(tenant), '库存不足', places.flatMap((lines) => {
    const [{ goodsId, warehouseId = '', name }] = lines
    const wanted = sumOf(lines, ({ quantity }) => quantity)
    const { quantity, locked } = stockOf(tenant, goodsId, warehouseId, billId)
    const warehouse = warehousesOf(tenant).rows.find(({ id }) => id === warehouseId)?.name ?? ''
    return wanted > 0 && wanted > quantity - locked ? `【${name}】在${warehouse}的可用库存不足` : []
  }))
}

export function requireLines({ billDetail }: StoredBill): void {
  if (!billDetail.length)
    throw new Refusal('请先选择商品')
}

/** Whether a line's two quantities agree, and its amount with its price. 7 of a case of 12 may be 0.584 (typed) or 0.583 (a sale's batches). */
export function addsUp({ quantity, unitConvert, unitQuantity, unitPrice, unitAmount, unitPriceIsForward }: Line): boolean {
  const inUnit = new BigNumber(quantity || 0).div(unitConvert || 1)
  return [BigNumber.ROUND_UP, BigNumber.ROUND_HALF_UP].some(mode => inUnit.decimalPlaces(3, mode).toNumber() === Number(unitQuantity))
    && (!unitPriceIsForward || times(2, unitPrice, unitQuantity) === Number(unitAmount))
}

function stageOf({ billCatId, billState }: StoredBill): Stage {
  if (typeOf(billCatId).states[billState] === 'counts')
    return 'effect'
  return billState === APPROVED ? 'approve' : 'save'
}

interface Occasion {
  /** Lets a bill pass in spite of warnings. */
  ignoreError: boolean
  sent?: Partial<StoredBill>
  onlyPayments?: boolean
}

/** Throws a `Refusal` if a check speaks against the bill. `bill` is as it would be after the change. */
export function checkBill(tenant: Tenant, bill: StoredBill, { ignoreError, sent, onlyPayments }: Occasion): void {
  const { checkPayments, checks = [] } = typeOf(bill.billCatId)
  const step = { tenant, stage: stageOf(bill), known: knownBill(tenant, bill.id), sent }
  const found = [checkPayments, ...onlyPayments ? [] : checks].flatMap(check => check?.(bill, step) ?? [])
  if (found.some(({ isBlockEx }) => isBlockEx) || (found.length && !ignoreError))
    throw new Refusal('单据未通过检查', '5002', found)
}
