import type { BatchBill } from '@/api/receiptBatch'
import type { Named } from '@/bills/settlement/types'
import { getStorageByKey, setStorageByKey } from '@/common/utils/encodedStorage'
import { storage } from '@/common/utils/storage'

function kept<Value extends object>(key: string) {
  return {
    get: () => storage.get(key) ? getStorageByKey<Value>(key) as Value : undefined,
    set: (value: Value) => setStorageByKey(key, value),
    remove: () => storage.remove(key),
  }
}

/** How a batch is paid. `currentIndex` is the `paymentType`. */
export interface BatchSettlementInfo {
  currentIndex: number
  account: Named[]
  employee: Named[]
}

/** What the pages of a batch leave for each other. */
export const scannedCodes = kept<string[]>('receipt-batch-scan-list')
export const addedBills = kept<BatchBill[]>('receipt-batch-init-bills')
export const settlementInfo = kept<BatchSettlementInfo>('receipt-batch-settlement-info')
export const settledBills = kept<BatchBill[]>('receipt-batch-settlement-selcted-bills')

/** Under one id the server books a batch once. Kept until an answer has come. */
export const batchId = kept<{ id: string }>('receipt-batch-id')

/** After a refusal: the gathered bills are to be asked for again. */
export const REFRESH_BILLS = 'SettlementRefreshBills'
