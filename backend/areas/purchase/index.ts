import type { Area } from '../area'
import { purchaseBill } from './purchase'
import { purchases } from './routes'
import { samplePurchases } from './samples'

export const purchase: Area = {
  billTypes: [purchaseBill],
  samples: samplePurchases,
  routes: [purchases],
}
