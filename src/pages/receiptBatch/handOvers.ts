import type { BatchBill, BatchReceipt } from '@/api/receiptBatch'
import type { Named } from '@/bills/settlement/types'
import type { AnsweringPage } from '@/composables/useHandOver'
import { getStorageByKey, setStorageByKey } from '@/common/utils/encodedStorage'
import { storage } from '@/common/utils/storage'
import { ofTab } from '@/platform/tab-storage'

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
export const scannedCodes = kept<string[]>(ofTab('receipt-batch-scan-list'))
export const addedBills = kept<BatchBill[]>(ofTab('receipt-batch-init-bills'))
export const settlementInfo = kept<BatchSettlementInfo>(ofTab('receipt-batch-settlement-info'))
export const settledBills = kept<BatchBill[]>(ofTab('receipt-batch-settlement-selcted-bills'))

/** The last batch that was sent and got no result. The next try takes its id: the server books an id only once, even with other bills. */
export const triedBatch = kept<BatchReceipt>(ofTab('receipt-batch-tried'))

/** Bills of all batches whose answers are missing, also from before the page was left or the app ended. */
export const billsInDoubt = (() => {
  const { get, set, remove } = kept<string[]>('receipt-batch-doubted-bills')
  const without = (ids: string[]) => (get() ?? []).filter(id => !ids.includes(id))
  return {
    hasAny: (ids: string[]) => Boolean(get()?.some(id => ids.includes(id))),
    add: (ids: string[]) => set([...without(ids), ...ids]),
    settle(ids: string[]) {
      const others = without(ids)
      others.length ? set(others) : remove()
    },
  }
})()

/** The settlement page answers only if the batch has to load its bills again: the server has refused them, or may have booked them. */
export const SETTLEMENT_PAGE: AnsweringPage<{ amount: number }, { selectedData: BatchBill[] }> = { page: '/pages/receiptBatch/settlement/index', event: 'SettlementRefreshBills' }
