import type { CustomerSettleChoice } from '@/api/delivery'
import type { AnsweringPage } from '@/composables/useHandOver'
import { STATES } from '@/bills/core/actions'
import { ofTab } from '@/platform/tab-storage'

export const WAITING = STATES.WAIT_DEPARTURE.code
export const ON_THE_ROAD = STATES.DEPARTURED.code
export const DELIVERED = STATES.DELIVERYED.code

/** `billType` of a delivery's line. */
export const BILL_TYPE = { SALE: 0, OLD_RECEIVABLE: 1, RETURN: 2 }

export const INFO_PAGE = 'pages/delivery/info/info'

/** Each tells a page to load again. */
export const REFRESH_EVENTS = {
  info: 'infoUpdateDeliveryInfoData',
  payBill: 'payBillUpdateDeliveryInfoData',
  settlement: 'settlementUpdateDeliveryInfoData',
  myList: 'updateDeliveryMyListData',
} as const

/** The pages that show the bills of a delivery. */
export type BodyPage = 'info' | 'payBill' | 'settlement'

export type PageType = BodyPage | 'reconciliation' | 'statistics'

/** The page that settles an old receivable, and the storage key under which it finds what is owed. */
export const RECEIVABLE = { page: '/pages/delivery/receivable-settlement/settlement/settlement', key: ofTab('DeliveryIOUSettlement') }

/** How one customer of a delivery pays, or without an index all of them. */
export const CUSTOMER_CHOICE: AnsweringPage<{ amount: number | string, index?: number, hasReturnOrder?: boolean }, CustomerSettleChoice> = {
  page: '/pages/delivery/cutomer-settlement/cutomer-settlement',
  event: 'updateDeliveryReconciliationItemData',
}
