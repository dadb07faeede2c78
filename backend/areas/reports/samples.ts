import type { Tenant } from '../../system/tenants'
import type { SaleSample } from '../sale/samples/sampleSale'
import type { Bill } from '@/api/bill'
import dayjs from 'dayjs'
import { EFFECTIVE } from '../../bills/states'
import { sampleNumber, sampleOf } from '../../kit/make'
import { inCash } from '../sale/samples/payments'
import { sampleSale } from '../sale/samples/sampleSale'
import { money } from './figures'

/** The numbers of these bills begin behind those of the other samples. */
const FIRST_NUMBER = 90
/** How many days ago the newest of the past sales is: the other samples cover the last three months. */
const YOUNGEST = 100
const DAYS_BETWEEN = 20

const today: SaleSample[] = [
  { customer: '洋湖生鲜', remarks: '今早第一车', goods: [['100%橙汁', 36], ['竹影绿茶', 48]] },
  { customer: '大托副食', remarks: '亏本清仓', goods: [['老灶酱油', 12, { discountRate: 50 }]] },
  { customer: '坡子街小吃', remarks: '退得比卖得多', goods: [['100%橙汁', 24], ['金穗大米', -1, { returnReason: '滞销' }]] },
]

function history(): SaleSample[] {
  const days = dayjs().diff(dayjs().subtract(1, 'year').startOf('year'), 'day')
  return Array.from({ length: Math.floor((days - YOUNGEST) / DAYS_BETWEEN) + 1 }, (_, index) => ({
    customer: sampleOf(['洋湖生鲜', '大托副食', '坡子街小吃'] as const, 'history', index),
    remarks: `往期结清${index + 1}`,
    daysAgo: YOUNGEST + index * DAYS_BETWEEN,
    goods: [['100%橙汁', sampleNumber(5, 40, 'history', index) * 12]],
  }))
}

/** Paid sales of today, and a thin line of them back to the start of last year: every range has figures, and no debt changes. */
export function paidSales(tenant: Tenant): Bill[] {
  return [...today, ...history()].map((sample, index) => {
    const sale = (ways?: SaleSample['ways']) => sampleSale(tenant, { ...sample, state: EFFECTIVE, ways }, FIRST_NUMBER + index)
    return sale([inCash(money(sale().billDetail, ({ saleAmount }) => saleAmount))])
  })
}
