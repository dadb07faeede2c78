import { saleBillsOf } from '../data/saleBills'
import { recordRoutes } from '../records'

export const bills = recordRoutes(c => saleBillsOf(c.var.tenant), { detail: '/bill/sale/detail/byid' })
