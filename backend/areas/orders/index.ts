import type { Area } from '../area'
import { saleOrder } from './order'
import { saleImports } from './routes'
import { importedSales } from './samples/importedSales'
import { sampleSaleOrders } from './samples/orders'
import { shipping } from './shipping'

export const orders: Area = {
  billTypes: [saleOrder],
  amendments: [shipping],
  samples: (tenant) => {
    const orders = sampleSaleOrders(tenant)
    return [...orders, ...importedSales(tenant, orders)]
  },
  routes: [saleImports],
}
