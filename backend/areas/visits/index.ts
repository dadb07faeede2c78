import type { Area } from '../area'
import { notes } from './notes'

export const visits: Area = {
  routes: [notes],
}
