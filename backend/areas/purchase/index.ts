import type { Area } from '../area'
import { purchaseOrder } from './order'
import { purchaseBill, purchaseReturn } from './purchase'
import { purchases } from './routes'
import { samplePurchases } from './samples'

export const purchase: Area = {
  billTypes: [purchaseOrder, purchaseBill, purchaseReturn],
  samples: samplePurchases,
  routes: [purchases],
}
