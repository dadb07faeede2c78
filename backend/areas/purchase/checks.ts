import type { Check, StoredBill } from '../../bills/billType'
import type { Line } from '@/api/bill'
import { addsUp, requireLines, shortages } from '../../bills/checks'
import { billsOf } from '../../bills/store'
import { Refusal } from '../../kit/envelope'
import { IN } from '../../ledger/stock'
import { amountOf, REBATE } from './figures'

function requireSupplier({ supplierName }: StoredBill): void {
  if (!supplierName)
    throw new Refusal('请先选择供应商')
}

/** A phone that has calculated wrongly, or an old one, must not book wrong amounts. */
const checkSums: Check = (bill, { sent }) => {
  const wrong = bill.billDetail.find(line => !addsUp(line) || Number(line.purchaseAmount) !== amountOf(line))
  if (wrong)
    throw new Refusal(`【${wrong.name}】的数量或金额不符，请重新录入`)
  if (sent && Number(sent.payableAmount) !== bill.payableAmount)
    throw new Refusal('单据应付金额与商品合计不符，请重新保存')
}

const checkLineIds: Check = ({ id, billDetail }, { tenant }) => {
  const own = new Set(billDetail.map(line => line.id))
  if (own.size < billDetail.length || billsOf(tenant).rows.some(other => other.id !== id && other.billDetail.some(line => own.has(line.id))))
    throw new Refusal('商品明细编号重复')
}

/** What a line lacks, if anything. `moved` is above 0 if its goods come into the warehouse, and below 0 if they leave it. */
function lack(line: Line, moved: number): string {
  if (line.recordType === REBATE && !(Number(line.rebateAmount) && line.belongToMonth && line.incomeExpenditureCode))
    return '以货抵返利金额、归属年月或收支项'
  if (moved < 0)
    return line.returnReason ? '' : '退货原因'
  return line.isEnableExpiration && !line.manufactureDate ? '生产日期' : ''
}

/** The checks of a bill whose goods come in (`IN`) or go out (`OUT`). */
export function checksOf(way: number): Check[] {
  const checkLines: Check = ({ billDetail }) => {
    for (const line of billDetail) {
      const lacking = lack(line, Number(line.quantity) * way)
      if (lacking)
        throw new Refusal(`【${line.name}】缺少${lacking}`)
    }
  }

  const checkStock: Check = ({ id, billDetail }, { tenant, stage }) => {
    const leaving = way === IN ? billDetail.map(line => ({ ...line, quantity: -Number(line.quantity) })) : billDetail
    return stage === 'effect' ? shortages(tenant, id, leaving) : []
  }

  return [requireLines, requireSupplier, checkSums, checkLineIds, checkLines, checkStock]
}
