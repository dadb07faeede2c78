import { startOf } from '../selling/start'
import { sale } from './trade'

export const saleStart = startOf(sale)
