import type { Area } from '../area'
import { saleImports } from './routes'

export const orders: Area = {
  routes: [saleImports],
}
