import type { Tenant, TenantName } from '../../system/tenants'
import type { LoanInfo, LoanProduct } from '@/api/loan'
import { belongingTo, idOf } from '../../kit/make'

export const MAIN_PRODUCT = idOf('loan product', '经销贷')

export function sampleProducts(applicationUrl: string): LoanProduct[] {
  return [
    {
      id: MAIN_PRODUCT,
      name: '经销贷',
      slogan: '进货不愁钱，随借随还',
      tags: '纯信用,随借随还,当天到账',
      limitAmount: 100,
      term: '3-12个月',
      rate: '年化7.2%起',
      guaranteeType: '10',
      payType: '10,40',
      richTextList: [{ text: '<p>根据账套的经营数据授信，用于向厂家进货。</p><p><b>申请条件</b></p><p>经营满一年，公司资料完整。</p>' }],
    },
    {
      id: idOf('loan product', '旺季备货贷'),
      name: '旺季备货贷（春节、中秋酒水饮料专项，限合作满两年的经销商）',
      slogan: '节前备货，节后还款',
      tags: '',
      limitAmount: 30.55,
      term: '',
      guaranteeType: '20',
      payType: '70,99,50',
      richTextList: [{ text: '<p onclick="alert(1)">节前两个月开放申请。</p><script>alert(1)</script><img src="none" onerror="alert(1)">' }],
    },
    {
      id: idOf('loan product', '车辆贷'),
      name: '车辆贷',
      slogan: '添一辆配送车',
      tags: '官网申请',
      limitAmount: 20,
      term: '36个月',
      rate: '年化5.8%起',
      guaranteeType: '10',
      payType: '20',
      isFixUrl: true,
      fixUrl: applicationUrl,
    },
  ]
}

const OFFERED = { hasPreLimit: true, preLimitAmount: 300000 }
const GRANTED = { ...OFFERED, hasLimit: true, limitAmount: 500000, limitLeaveAmount: 318500.5, limitUsedAmount: 181499.5, hasDataAuth: true }

/** To any other tenant the partner offers nothing. */
const standings: Partial<Record<TenantName, LoanInfo>> = {
  东桥食品批发: { ...GRANTED, limitStatus: 1 },
  湘江食品配送: { ...GRANTED, limitStatus: 2 },
  长青商贸: { ...OFFERED, isPopup: true },
  西街副食商行: { isMakeOutBill: false },
}

export const loanOf = belongingTo(({ name }: Tenant): LoanInfo =>
  ({ isMakeOutBill: true, hasPreLimit: false, hasLimit: false, hasDataAuth: false, ...standings[name as TenantName] }))
