import type { Area } from '../area'
import { onlinePayment, paymentPage } from './onlinePayment'
import { sales } from './routes'

export const sale: Area = {
  routes: [sales, onlinePayment],
  openRoutes: [paymentPage],
}
