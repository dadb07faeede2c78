import type { SaleOrderFilter, SaleOrderRow } from '@/api/bill'
import type { AdvanceReceipt } from '@/api/moneyModel'
import type { AnsweringPage } from '@/composables/useHandOver'
import dayjs from 'dayjs'
import { STATES } from '@/bills/core/actions'
import { RANGE } from '@/common/utils/dateRange'

export type OpenOrder = SaleOrderRow & Pick<AdvanceReceipt, 'receivableAvailableAmount' | 'preferentialAvailableAmount'> & { unitAmount?: number }

export interface OrderChoice {
  /** The id of the current order. */
  value?: string
  /** The customer's name. */
  title?: string
  defaultQueryParam: { data: SaleOrderFilter, page: { current: number, pageSize: number, total: number } }
  storageKey: string
  specialHandlingType: string
}

const KEY = 'saleBookingSKey'

export const ORDER_LIST: AnsweringPage<{ params: OrderChoice }, OpenOrder> = { page: '/pages/collection/components/sale-order-list', answerKey: KEY }

/** The effective orders of the advance's customer that are paid before they are shipped, and aren't finished. */
export function ordersFor({ customerId = '', customerName, saleBookingId }: AdvanceReceipt): OrderChoice {
  return {
    value: saleBookingId,
    title: customerName,
    defaultQueryParam: {
      data: {
        dateRangeKind: RANGE.CUSTOM,
        beginTime: '1990-01-01',
        endTime: dayjs().format('YYYY-MM-DD'),
        busiType: [0, 1],
        customerIds: [customerId],
        overStatus: [0],
        state: [STATES.VALID.code],
      },
      page: { current: 1, pageSize: 99999, total: 0 },
    },
    storageKey: KEY,
    specialHandlingType: 'saleOrder',
  }
}
