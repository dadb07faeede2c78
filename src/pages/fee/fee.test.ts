import type { FeeBill, FeePayments } from '@/api/moneyModel'
import { expect, it } from 'vitest'
import { isSameBill } from '@/bills/core/versions'
import { versionsOf } from '@/bills/kinds/money/versions'
import { fees } from './fee'

function bill(...lines: [item: string, amount: number][]) {
  return ({ id: '1', details: lines.map(([incomeExpenditureCode, reimburseAmount]) => ({ incomeExpenditureCode, incomeExpenditureName: '', reimburseAmount })) }) as FeeBill
}

it.each([
  ['another amount corrects it', bill(['差旅费', 100]), undefined],
  ['another item corrects it', bill(['住宿费', 88]), undefined],
  ['a new line is added', bill(['差旅费', 100], ['住宿费', 260]), ['1项费用', [260], false]],
  ['other fees are another bill', bill(['住宿费', 260]), ['1项费用', [260], true]],
])('of a fee bill that was sent before: %s', (_, typed, expected) => {
  const rest = fees.restOf(bill(['差旅费', 88]), typed)
  expect(rest && [rest.words, rest.bill.details?.map(({ reimburseAmount }) => reimburseAmount), rest.isAll]).toEqual(expected)
})

it('a payment that was taken away is a change, also to the way of paying alone', () => {
  const cash = { fundAccounts: [{ paymentType: 0, fundAccountId: 'cash', paymentAmount: 88 }] }
  const paidBy = (payments: FeePayments) => ({ ...bill(['差旅费', 88]), payments })
  const versions = versionsOf(fees)
  expect(isSameBill(versions, paidBy({ ...cash, otherCompanys: [] }), paidBy(cash))).toBe(true)
  expect(isSameBill(versions, paidBy(cash), paidBy({}))).toBe(false)
  expect(isSameBill(versions, paidBy({ ...cash, otherCompanys: [{ otherCompanyId: 'lorry' }] }), paidBy(cash))).toBe(false)
})

it('an offset is the same whether the server names its unit and its bills together or apart', () => {
  const unit = { otherCompanyId: 'lorry', otherCompanyName: '顺路物流' }
  const used = { recepayableId: 'entry', offsetAmount: 30 }
  const read = (payments: FeePayments) => fees.loaded!({ ...bill(['差旅费', 88]), payments })
  const apart = read({ offsetOtherReceivables: [unit], offsetOtherReceivableDetails: [{ ...used, billNo: 'QS1' }] })
  const together = read({ offsetOtherReceivables: [{ ...unit, ...used }] })
  expect(apart.payments?.offsetOtherReceivables).toEqual([{ ...unit, ...used, paymentAmount: 30 }])
  expect(isSameBill(versionsOf(fees), apart, together)).toBe(true)
})
