import { expect, it } from 'vitest'
import { authorisationAddress, headlineOf, isLoanBoss } from './rules'

const READY = { isBoss: true, isMakeOutBill: true, hasBaseMaterial: true }
const OFFERED = { ...READY, hasPreLimit: true, preLimitAmount: 10500 }

it.each([
  [{ ...OFFERED, isBoss: false }, undefined],
  [{ ...OFFERED, preLimitAmount: 0 }, undefined],
  [OFFERED, { title: '预授信额度(元)', amount: '10,500', button: '去使用' }],
  [{ ...OFFERED, hasLimit: true, limitStatus: 2 }, { button: '去使用' }],
  [{ ...OFFERED, hasLimit: true, limitStatus: 1, limitAmount: 2000000, limitLeaveAmount: 0 }, { title: '剩余可用额度(元)', amount: '0', total: '总额度:2,000,000元', button: '去用款' }],
  [{ ...OFFERED, isMakeOutBill: false }, { title: '最高可贷额度(元)', amount: '300,000', note: '开账成功后可评测具体额度' }],
])('the head of the page for %j', (status, headline) => {
  expect(headlineOf(status)).toEqual(headline)
})

it('two missing names make nobody the boss', () => {
  expect(isLoanBoss({ employeeName: '' }, { legalPersonName: '' })).toBe(false)
  expect(isLoanBoss({ employeeName: '高长青' }, { legalPersonName: '高长青' })).toBe(true)
})

it('the name of a company can neither end the address nor add to it', () => {
  const companyName = 'A&baseURL=evil #1 100%'
  const address = authorisationAddress({ site: 'https://help.test', baseUrl: 'https://biz.test', manageUrl: '', token: 't', tenantId: '1', tenant: { companyName }, today: '2024-03-05' })
  const query = new URL(address).searchParams
  expect(query.getAll('baseURL')).toEqual(['https://biz.test'])
  expect(JSON.parse(query.get('agreementQuery')!)).toMatchObject({ companyName })
})
