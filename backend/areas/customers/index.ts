import type { Area } from '../area'
import { chains } from './chains'
import { keeping } from './keeping'
import { parties } from './parties'

export const customers: Area = {
  routes: [parties, keeping, chains],
}
