import type { Area } from '../area'
import { fleet } from './fleet'

export const delivery: Area = {
  routes: [fleet],
}
