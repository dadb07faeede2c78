import type { Area } from '../area'
import { mall } from './mall'
import { records } from './records'

export const staff: Area = {
  routes: [records],
  openRoutes: [mall],
}
