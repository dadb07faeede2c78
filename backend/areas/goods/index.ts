import type { Area } from '../area'
import { lists } from './lists'
import { records } from './records'

export const goods: Area = {
  routes: [records, lists],
}
