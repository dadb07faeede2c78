import type { Bill } from '@/api/bill'

/** `dataSourceType` of a bill that somebody has entered. Any other was made from a document. */
export const ENTERED = { PC: 20, APP: 25, CAR: 26, VISIT: 27 } as const

/** How the header of a bill says that it was entered in the app. */
export const FROM_APP = { dataSourceType: ENTERED.APP, dataSourceTypeName: 'APP录入' }

/** Clears what a bill has from the document that it was made from, when the bill gets another party. */
export const NO_SOURCE = { ...FROM_APP, dataSourceId: '', saleBookingId: '', originalOrderNo: '', busiType: undefined, busiTypeName: '', scopeType: undefined, remarks: '', attachments: '' } satisfies Partial<Bill>
