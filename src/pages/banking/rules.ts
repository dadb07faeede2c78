import type { LoanInfo, LoanProduct } from '@/api/loan'
import type { Tenant, User } from '@/common/types'
import { calc } from '@/common/utils/calc'
import { isManager } from '@/common/utils/permission'
import { isPresent } from '@/common/utils/validate'
import { namesIn } from '@/composables/records/names'

export function isLoanBoss(user?: Partial<User>, tenant?: Partial<Tenant>): boolean {
  return isManager(user) || Boolean(user?.employeeName && user.employeeName === tenant?.legalPersonName)
}

/** Empty for an amount that is not set. */
export function amountText(yuan?: number | string | null): string {
  return isPresent(yuan) ? calc(calc(yuan).toFixedNum(3)).value.toFormat() : ''
}

const StatusType = { PRE_CREDIT: 1, ACTIVE: 2, NOT_ACTIVE: 3, NO_OFFER: 4, NOT_ASSESSED: 5 }

function statusType(status: LoanInfo): number {
  if (!status.isMakeOutBill || !status.hasBaseMaterial)
    return StatusType.NOT_ASSESSED
  if (!status.hasPreLimit || !Number(status.preLimitAmount))
    return StatusType.NO_OFFER
  if (!status.hasLimit)
    return StatusType.PRE_CREDIT
  return Number(status.limitStatus) === 1 ? StatusType.ACTIVE : StatusType.NOT_ACTIVE
}

export interface Headline {
  title?: string
  amount?: string
  total?: string
  button?: string
  note?: string
}

const MOST_FOR_ANYBODY = 300000

export const COMPLETE_FIRST = '完善资料后可评测具体额度'

/** What the head of the banking page says of a status; nothing where there is no offer, or none for this user. */
export function headlineOf(status: LoanInfo): Headline | undefined {
  if (!status.isBoss)
    return undefined
  switch (statusType(status)) {
    case StatusType.PRE_CREDIT:
      return { title: '预授信额度(元)', amount: amountText(status.preLimitAmount), button: '去使用' }
    case StatusType.ACTIVE:
      return { title: '剩余可用额度(元)', amount: amountText(status.limitLeaveAmount), total: `总额度:${amountText(status.limitAmount)}元`, button: '去用款' }
    case StatusType.NOT_ACTIVE:
      return { button: '去使用' }
    case StatusType.NOT_ASSESSED:
      return {
        title: '最高可贷额度(元)',
        amount: amountText(MOST_FOR_ANYBODY),
        ...status.hasBaseMaterial ? { note: '开账成功后可评测具体额度' } : { total: COMPLETE_FIRST, button: '完善资料' },
      }
  }
}

/** What the tenant still lacks before he can apply. */
export function nextStep(status: LoanInfo): 'company' | 'authorisation' | 'application' {
  if (!status.hasBaseMaterial)
    return 'company'
  return status.hasDataAuth ? 'application' : 'authorisation'
}

/** In yuan. */
export const mostOf = ({ limitAmount }: LoanProduct) => calc(limitAmount ?? 0).times(10000).toNum()

const REPAYMENTS: Record<string, string | undefined> = {
  10: '等额本息',
  20: '等额本金',
  30: '等本等息',
  40: '先息后本',
  50: '放款一次性收息',
  60: '组合还款',
  70: '利随本清',
  80: '多种还款方式',
}

/** The conditions of a product, by their labels. */
export function termsOf({ guaranteeType, term, payType, rate }: LoanProduct) {
  return {
    '担保方式:': String(guaranteeType) === '10' ? '信用' : '',
    '借款期限:': term,
    '还款方式:': namesIn(payType).map(code => REPAYMENTS[code]).join(','),
    '借款利率:': rate,
  }
}

export const isWebAddress = (address?: string | null): address is string => /^https?:\/\//i.test(address ?? '')

interface Authorisation {
  /** The help site, without a "/" at its end. */
  site: string
  baseUrl: string
  manageUrl: string
  token: string
  tenantId: string
  tenant?: Partial<Tenant>
  productId?: string
  today: string
}

/** Escapes only the characters that would cut a value off or garble it: the partner's page expects all others as they are. */
const escaped = (text: string) => text.replace(/[%&#]/g, encodeURIComponent)

/** It carries the token: it is never stored or logged. */
export function authorisationAddress({ site, baseUrl, manageUrl, token, tenantId, tenant = {}, productId, today }: Authorisation): string {
  const { companyName, legalPersonId, legalPersonName, contactPhone, regNum } = tenant
  const query = [
    `phone=${escaped(contactPhone ?? '')}`,
    `admBaseURL=${manageUrl}`,
    `baseURL=${baseUrl}`,
    `headers=${encodeURI(JSON.stringify({ 'X-Access-Token': token, 'X-Tenant-Id': tenantId }))}`,
    `productId=${productId ?? ''}`,
    `agreementQuery=${escaped(JSON.stringify({ name: legalPersonName, idCard: legalPersonId, companyName, effectiveDate: today, regNum }))}`,
  ]
  return `${site}/usermanual/handleDataAuthorization?${query.join('&')}`
}
