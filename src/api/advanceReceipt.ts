import type { AdvanceReceipt } from './moneyModel'
import { moneyRequests } from './moneyRequests'

export const { getByid, create, copy, save, getList, active, inactive, cancel, red } = moneyRequests<AdvanceReceipt>('bill/fin/advance/receipts')
