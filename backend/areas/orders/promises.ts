import type { CustomerName } from '../../master/customers'
import type { BrandName } from '../../master/suppliers'
import type { Tenant } from '../../system/tenants'
import type { ExhibitTask, MarketAgreement } from '@/api/bill'
import dayjs from 'dayjs'
import { belongingTo, idOf } from '../../kit/make'
import { containedIn, equalTo, Records } from '../../kit/records'
import { customerNamed } from '../../master/customers'
import { goodsOf } from '../../master/goods'
import { brandNamed } from '../../master/suppliers'

/** `dataSourceType` of the sales that bring promised goods, for a display or an agreement. */
export const FROM_EXHIBIT = 55
export const FROM_AGREEMENT = 65

/** Goods that customers get for what they do for a brand: these become sale bills. */
const promised: [CustomerName, BrandName, small?: number, isInCases?: true][] = [
  ['好邻居便利店', '清泉'],
  ['好邻居便利店', '脆脆'],
  ['阳光超市', '蜜语'],
  ['学府食堂', '老灶'],
  ['江边烧烤', '冰河谷', 40, true],
  ['书院路粮油店', '禾下', 62.5, true],
  ['五一广场24小时便利店', '晨露', 72, true],
]

interface Exhibit extends ExhibitTask {
  id: string
}

interface Agreement extends MarketAgreement {
  brandId: string
  /** Small units of each kind of goods, and whether the agreement counts them in their biggest unit. */
  promised: number
  isInCases: boolean
}

/** One task for each of the last months. */
export const exhibitsOf = belongingTo((tenant: Tenant) => new Records(
  promised.flatMap(([customerName, brandName]) => [1, 2, 3].map((monthsAgo): Exhibit => {
    const { id: customerId, salesmanId = '', salesmanDeptId = '' } = customerNamed(tenant, customerName)
    const sendOutMonth = dayjs().subtract(monthsAgo, 'month').format('YYYY-MM-01')
    return {
      id: idOf('exhibit', customerId, brandName, sendOutMonth),
      customerId,
      customerName,
      brandId: brandNamed(tenant, brandName).id,
      brandName,
      sendOutMonth,
      handledBy: salesmanId,
      departmentId: salesmanDeptId,
    }
  })),
  { filters: { keywords: containedIn('customerName', 'brandName') } },
))

export const agreementsOf = belongingTo((tenant: Tenant) => new Records(
  promised.map(([customerName, brandName, small = 12, isInCases = false], index): Agreement => {
    const { id: customerId, salesmanName = '' } = customerNamed(tenant, customerName)
    return {
      id: idOf('agreement', customerId, brandName),
      title: `${brandName}${index % 2 ? '新品推广' : '旺季堆头'}活动`,
      signBillNo: `QY${dayjs().subtract(index * 6, 'day').format('YYYYMMDD')}${String(index + 1).padStart(4, '0')}`,
      brandId: brandNamed(tenant, brandName).id,
      brandName,
      customerId,
      customerName,
      salesmanName,
      promised: small,
      isInCases,
      remark: index ? '' : '堆头撤除后兑付',
    }
  }),
  { filters: { keywords: containedIn('title', 'signBillNo', 'customerName', 'brandName'), customerIds: equalTo('customerId'), brandIds: equalTo('brandId') } },
))

/** The id that one kind of goods has on an agreement. */
export function promisedGoodsId(agreementId: string, goodsId: string): string {
  return idOf('promised goods', agreementId, goodsId)
}

export function goodsOfBrand(tenant: Tenant, brandId: string) {
  return goodsOf(tenant).rows.filter(goods => goods.brandId === brandId && !goods.isStop && !goods.isMultiflavor)
}
