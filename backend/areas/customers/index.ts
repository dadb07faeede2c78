import type { Area } from '../area'
import { parties } from './parties'

export const customers: Area = {
  routes: [parties],
}
