import type { StoredBill } from '../../bills/billType'
import type { Posting } from '../../ledger/ledger'
import type { Tenant } from '../../system/tenants'
import type { Line, Num } from '@/api/bill'
import { negated } from '../../bills/copies'
import { rounded, sumOf } from '../../kit/amounts'
import { Refusal } from '../../kit/envelope'
import { onItem } from '../../ledger/result'
import { otherCompaniesOf } from '../../master/suppliers'

// Freight and unloading of a purchase.

const FREIGHT = 0

const FEES = [
  { name: '运费', field: 'freight', assistType: FREIGHT },
  { name: '下车费', field: 'unloadGoodsCost', assistType: 1 },
] as const

/** Each line's share of a fee, by its worth. Returned goods have no share; the last line that has one takes the rounding difference. */
function sharesOf(fee: Num | undefined, lines: Line[]): number[] {
  const weights = lines.map(({ unitAmount }) => Math.max(Number(unitAmount), 0))
  const whole = sumOf(weights, weight => weight)
  const shares = weights.map(weight => whole ? rounded(Number(fee || 0) * weight / whole) : 0)
  const last = Math.max(weights.map(Boolean).lastIndexOf(true), 0)
  return shares.map((share, place) => place === last ? rounded(share + Number(fee || 0) - sumOf(shares, share => share)) : share)
}

/** Adds the names of the companies that are owed fees and, where fees are part of the goods' cost, the share of each line. */
export function withFees(bill: StoredBill, tenant: Tenant): StoredBill {
  const [freight, unloading] = FEES.map(({ field }) => sharesOf(bill.isOpenFreightAlightingFeeShare ? bill[field] : 0, bill.billDetail))
  return {
    ...bill,
    billAssist: bill.billAssist?.map(fee => ({ ...fee, otherCompanyName: otherCompaniesOf(tenant).rows.find(({ id }) => id === fee.otherCompanyId)?.name })),
    billDetail: bill.billDetail.map((line, place) => ({ ...line, freightAllocation: freight[place], unloadGoodsAllocation: unloading[place] })),
  }
}

/** A fee without lines in `billAssist` isn't settled yet. If it has some, they must add up to the whole fee. */
export function checkFees(bill: StoredBill): void {
  for (const { name, field, assistType } of FEES) {
    const lines = (bill.billAssist ?? []).filter(line => line.assistType === assistType)
    if (lines.some(({ isOweMoney, otherCompanyName, fundAccountId }) => !(isOweMoney ? otherCompanyName : fundAccountId)))
      throw new Refusal(`${name}缺少往来单位或资金账户`)
    if (lines.length && rounded(sumOf(lines, ({ amount }) => amount)) !== rounded(bill[field]))
      throw new Refusal(`${name}的结算金额与应付金额不符`)
  }
}

/** Fees that aren't added to the cost of the goods are costs of their own. */
export function feePostings({ id, billAssist = [], isOpenFreightAlightingFeeShare: isShared }: StoredBill, tenant: Tenant): Posting[] {
  return billAssist.flatMap(({ assistType, amount = 0, isOweMoney, otherCompanyId = '', fundAccountId = '' }): Posting[] => [
    isOweMoney ? { book: 'otherPayable', of: otherCompanyId, item: id, amount } : { book: 'fund', of: fundAccountId, amount: -amount },
    isShared ? { book: 'result', of: 'purchases', amount: -amount } : onItem(tenant, assistType === FREIGHT ? '运输费' : '装卸费', -amount),
  ])
}

export function reversedFees({ freight, unloadGoodsCost, billAssist }: StoredBill): Partial<StoredBill> {
  return {
    freight: negated(freight),
    unloadGoodsCost: negated(unloadGoodsCost),
    billAssist: billAssist?.map(fee => ({ ...fee, amount: negated(fee.amount) })),
  }
}
