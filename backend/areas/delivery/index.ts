import type { Area } from '../area'
import { fleet } from './fleet'
import { singlePayment } from './singlePayment'

export const delivery: Area = {
  routes: [fleet, singlePayment],
}
