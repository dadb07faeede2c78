import type { Area } from '../area'
import { saleOrder } from './order'
import { orderRoutes, saleImports } from './routes'
import { importedSales } from './samples/importedSales'
import { sampleSaleOrders } from './samples/orders'
import { parkedSales } from './samples/parked'
import { shipping } from './shipping'

export const orders: Area = {
  billTypes: [saleOrder],
  amendments: [shipping],
  samples: (tenant) => {
    const orders = sampleSaleOrders(tenant)
    return [...orders, ...importedSales(tenant, orders)]
  },
  parked: parkedSales,
  rowButtons: [
    { code: 42, label: '生效', iconColor: '#1A8BFF' },
    { code: 103, label: '手动完结', iconColor: '#FAAD14' },
    { code: 108, label: '取消完结', iconColor: '#1ABEC4' },
    { code: 35, label: '作废', iconColor: '#8896B0' },
  ],
  routes: [orderRoutes, saleImports],
}
