import type { Area } from '../area'
import { onlinePayment, paymentPage } from './onlinePayment'
import { sales } from './routes'
import { saleBill } from './sale'
import { notableSales } from './samples/notableSales'
import { plainSales } from './samples/plainSales'

export const sale: Area = {
  billTypes: [saleBill],
  samples: tenant => [...notableSales(tenant), ...plainSales(tenant)],
  routes: [sales, onlinePayment],
  openRoutes: [paymentPage],
}
