import type { Step, StoredBill } from '../../bills/billType'
import type { Place, Posting } from '../../ledger/ledger'
import type { Tenant } from '../../system/tenants'
import type { OffsetBill, PaymentLine } from '@/api/bill'
import { omit } from 'es-toolkit'
import { EFFECTIVE } from '../../bills/states'
import { rounded, sumOf } from '../../kit/amounts'
import { Refusal } from '../../kit/envelope'
import { newId } from '../../kit/make'
import { balanceOf, COMMON } from '../../ledger/balances'
import { ledgerOf } from '../../ledger/ledger'
import { fundAccountsOf } from '../../master/funds'
import { otherCompaniesOf } from '../../master/suppliers'

export const FROM_ACCOUNT = 0
export const STAYS_OWED = 1
export const FROM_PREPAYMENT = 2
export const FROM_REBATE = 3
export const FROM_OTHER = 4

/** 1 where we pay (a purchase), -1 where we are paid (a return). */
type Direction = 1 | -1

/** Where a payment is taken from; nothing for what stays owed. */
function placeOf(supplierId: string, { paymentType, fundAccountId = '', otherCompanyId = '', supplierRebateId: item = '' }: PaymentLine): Place | undefined {
  const places: Record<number, Place> = {
    [FROM_ACCOUNT]: { book: 'fund', of: fundAccountId },
    [FROM_PREPAYMENT]: { book: 'prepaid', of: supplierId, item: COMMON },
    [FROM_REBATE]: { book: 'rebate', of: supplierId, item },
    [FROM_OTHER]: { book: 'otherReceivable', of: otherCompanyId, item },
  }
  return places[Number(paymentType)]
}

function paymentsOf({ supplierId = '', billPayment = [] }: StoredBill) {
  return billPayment.flatMap((line) => {
    const place = placeOf(supplierId, line)
    return place ? { line, place, amount: Number(line.paymentAmount) } : []
  })
}

const paidOf = (bill: StoredBill) => rounded(sumOf(paymentsOf(bill), ({ amount }) => amount))

/** What isn't paid is kept as a payment too, though the app never sends it. */
export function withRest(bill: StoredBill): StoredBill {
  const { billPayment = [], payableAmount = 0 } = bill
  const isRest = ({ paymentType }: PaymentLine) => Number(paymentType) === STAYS_OWED
  const paymentAmount = rounded(payableAmount - paidOf(bill))
  const rest = { id: newId(), ...billPayment.find(isRest), paymentType: STAYS_OWED, paymentAmount }
  return { ...bill, billPayment: [...billPayment.filter(line => !isRest(line)), ...paymentAmount ? [rest] : []] }
}

/** The bill becomes an open item of its supplier, and each of its payments lowers that. */
export function supplierPostings(bill: StoredBill, direction: Direction): Posting[] {
  const openItem = { book: 'payable', of: bill.supplierId ?? '', item: bill.id } as const
  const due = (bill.payableAmount ?? 0) * direction
  return [
    { ...openItem, amount: due },
    { book: 'result', of: 'purchases', amount: -due },
    ...paymentsOf(bill).flatMap(({ place, amount }): Posting[] => [
      { ...openItem, amount: -amount * direction },
      { ...place, amount: -amount * direction, holdsWhileOpen: place.book !== 'fund' && direction === 1 },
    ]),
  ]
}

const isWithin = (amount: number, bound: number) => amount * bound >= 0 && Math.abs(amount) <= Math.abs(bound)

/** Refuses payments of more than is due, or from a balance that is too small or another party's. */
export function checkPayments(bill: StoredBill, { tenant }: Step): void {
  const due = bill.payableAmount ?? 0
  const paid = paidOf(bill)
  if ((due >= 0 && paid > due) || (due <= 0 && paid < due))
    throw new Refusal('结算金额超出应付金额')

  for (const { line, place, amount } of paymentsOf(bill)) {
    const { free } = ledgerOf(tenant).read(place, bill.id)
    if (place.book === 'fund' && !fundAccountsOf(tenant).rows.some(({ id }) => id === place.of))
      throw new Refusal('请选择资金账户')
    if (place.book === 'prepaid' && (free < 0 ? amount < free : amount > free))
      throw new Refusal('预付款可用余额不足')
    if (line.paymentType >= FROM_REBATE && !isWithin(amount, free))
      throw new Refusal(`单据【${line.billNo ?? ''}】的可冲抵余额不足`)
  }
}

/** How far a bill is paid: by its own payments, and once it is effective by whatever else has written it off. */
export function withSettlement(bill: StoredBill, tenant: Tenant, direction: Direction): StoredBill {
  const { id, billState, supplierId = '', payableAmount = 0 } = bill
  const openAmount = billState === EFFECTIVE ? balanceOf(tenant, 'payable', supplierId, id) * direction || 0 : rounded(payableAmount - paidOf(bill))
  const openMode = openAmount === payableAmount ? 0 : 1
  return { ...bill, openAmount, billSettleMode: openAmount === 0 ? 2 : openMode }
}

/** Tells in `paymentDetail` which open bills were used to pay: the payments only carry their ids. */
export function withPaymentDetail(bill: StoredBill, tenant: Tenant): StoredBill {
  const used = (type: number) => paymentsOf(bill).filter(({ line }) => line.paymentType === type).map(({ place, amount }): OffsetBill => ({
    recepayableId: place.item,
    billNo: ledgerOf(tenant).entries(place)[0]?.source.billNo,
    offsetAmount: amount,
    otherCompanyName: otherCompaniesOf(tenant).rows.find(({ id }) => id === place.of)?.name,
  }))
  return {
    ...bill,
    billPayment: bill.billPayment?.map(line => omit(line, ['billNo', 'offsetAmount', 'otherCompanyName'])),
    paymentDetail: { rebates: used(FROM_REBATE), offsetOtherRece: used(FROM_OTHER) },
  }
}
