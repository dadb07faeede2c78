import type { CustomerForm } from './model'
import { expect, it } from 'vitest'
import { block, objectionTo, rowsOf } from '@/composables/records/fields'
import { IDENTITY, PAPERS, RELATIONS, terms } from './fields'
import { blankAddress, blankCustomer, bodyOf, formOf } from './model'

function shop(changes: object): CustomerForm {
  return { ...blankCustomer(), id: '1', code: 'K1', name: '小店', customerAreaId: '2', applySupplyPrice: '3', discountRate: 100, ...changes }
}

it.each([
  [{}, ''],
  [{ name: ' ' }, '请输入客户名称'],
  [{ name: '长'.repeat(51) }, '客户名称最多50个字符'],
  [{ isSupplier: true }, '请选择供应商'],
  [{ discountRate: 0 }, ''],
  [{ discountRate: 1001 }, '请输入0~1000的整数'],
  [{ accountingPeriodDays: '' }, ''],
  [{ accountingPeriodDays: '', settlementMethod: 1 }, '请输入账期天数'],
  [{ settlementMethod: 2, paymentDate: '5' }, '请选择对账日'],
  [{ debtLimit: 500 }, '请选择超限额处理规则'],
  [{ debtLimit: 999999999.99, overrunRule: 0 }, ''],
  [{ debtLimit: 1e9, overrunRule: 0 }, '欠款限额格式不正确'],
  [{ zipCode: '041000' }, ''],
  [{ zipCode: '04100' }, '邮编格式不正确'],
])('says of %j: %j', (changes, objection) => {
  const shown = rowsOf(block(shop(changes), [...IDENTITY, ...RELATIONS, ...terms({ options: () => [] }), ...PAPERS]))
  expect(shown.map(({ field, model }) => objectionTo(field, model)).join('')).toBe(objection)
})

it('sends no empty field, no empty row, and the period only to those who have one', () => {
  const body = bodyOf(shop({ contacter: '', customerAddresss: [{ ...blankAddress(), id: '7' }, { ...blankAddress(), id: '8', remarks: '后门' }] }))
  expect(body).toMatchObject({ isStop: false, settlementMethod: 0, customerContacters: [], customerAddresss: [{ id: '8', customerId: '1' }] })
  expect(Object.keys(body).filter(key => ['contacter', 'accountingPeriodDays'].includes(key))).toEqual([])
})

it.each([
  ['cash', 0, 30],
  ['by a period', 1, 0],
])('whoever is stored with 0 days and pays %s keeps them only if he has a period', (_, settlementMethod, days) => {
  expect(formOf(shop({ settlementMethod, accountingPeriodDays: 0 })).accountingPeriodDays).toBe(days)
})
