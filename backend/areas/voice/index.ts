import type { Area } from '../area'
import { matching } from './matching'

export const voice: Area = {
  routes: [matching],
}
