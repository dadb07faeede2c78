import type { Tenant } from './tenants'
import dayjs from 'dayjs'
import { Records } from '../records'
import { belongingTo, between, idOf } from './make'

const customers = ['好邻居便利店', '阳光超市', '学府食堂']

/** Enough for the scan of a picking sheet, whose code holds the id of its bill. */
export const saleBillsOf = belongingTo(({ name: tenant }: Tenant) => new Records(customers.map((customerName, index) => {
  const id = idOf('sale bill', tenant, index)
  const day = dayjs().subtract(index, 'day')
  return {
    id,
    billId: id,
    billNo: `XS${day.format('YYYYMMDD')}${String(index + 1).padStart(4, '0')}`,
    billCatId: 5,
    billState: 3,
    customerId: idOf('customer', tenant, customerName),
    customerName,
    receivableAmount: between(200, 1800, tenant, 'sale bill', index),
    businessTime: day.format('YYYY-MM-DD HH:mm:ss'),
    billDetail: [],
  }
})))
