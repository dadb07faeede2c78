import type { SettlementPageSpec } from '../../core/types'
import { approveIntoOtherBill, savePayment } from '@/api/bill'
import { getOne } from '@/api/customer'
import { saleSettlement } from './settlement'

export const saleSettle: SettlementPageSpec = {
  form: saleSettlement,
  rest: '挂账金额',
  party: ({ customerId = '', customerName = '' }) => ({ id: customerId, name: customerName }),
  async period({ customerId = '' }) {
    const customer = await getOne({ id: customerId }, false)
    if (!customer)
      throw new Error('no such customer')
    return customer.accountingPeriodDays
  },
  savePayments: savePayment,
  saveForDelivery: approveIntoOtherBill,
}
