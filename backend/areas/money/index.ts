import type { Area } from '../area'
import { accounts } from './accounts'
import { offsets } from './offsets'

export const money: Area = {
  routes: [accounts, offsets],
}
