import type { Area } from '../area'
import { filing } from './filing'
import { keeping } from './keeping'
import { lists } from './lists'
import { records } from './records'

export const goods: Area = {
  routes: [records, lists, keeping, filing],
}
