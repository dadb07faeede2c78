import type { SaleOrderFilter, SaleOrderRow } from '@/api/bill'
import type { AdvanceReceipt } from '@/api/moneyModel'
import dayjs from 'dayjs'
import { RANGE } from '@/common/utils/dateRange'
import { getStorageByKey, setStorageByKey } from '@/common/utils/encodedStorage'
import { storage } from '@/common/utils/storage'

const SALE_BOOKING_KEY = 'saleBookingSKey'

export type OpenOrder = SaleOrderRow & Pick<AdvanceReceipt, 'receivableAvailableAmount' | 'preferentialAvailableAmount'> & { unitAmount?: number }

export interface OrderChoice {
  /** The id of the current order. */
  value?: string
  /** The customer's name. */
  title?: string
  defaultQueryParam: { data: SaleOrderFilter, page: { current: number, pageSize: number, total: number } }
}

/** Lists the effective orders of the advance's customer that are paid before they are shipped, and aren't finished. */
export function orderChoiceUrl({ customerId = '', customerName, saleBookingId }: AdvanceReceipt): string {
  const choice: OrderChoice = {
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
        state: [3],
      },
      page: { current: 1, pageSize: 99999, total: 0 },
    },
  }
  const params = { ...choice, storageKey: SALE_BOOKING_KEY, specialHandlingType: 'saleOrder' }
  return `/pages/collection/components/sale-order-list?params=${encodeURIComponent(JSON.stringify(params))}`
}

export function handOverOrder(order: OpenOrder): void {
  setStorageByKey(SALE_BOOKING_KEY, order)
}

/** It is handed out once; empty when none was chosen. */
export function takeOrder(): Partial<OpenOrder> {
  const order = getStorageByKey<OpenOrder>(SALE_BOOKING_KEY)
  storage.remove(SALE_BOOKING_KEY)
  return order
}
