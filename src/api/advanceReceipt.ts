import type { AdvanceReceipt } from './moneyModel'
import { moneyRequests } from './moneyRequests'

export const { getByid, create, copy, save, getList, doAction } = moneyRequests<AdvanceReceipt>('bill/fin/advance/receipts')
