import type { Area } from '../area'
import { purchases } from './routes'

export const purchase: Area = {
  routes: [purchases],
}
