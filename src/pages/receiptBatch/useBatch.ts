import type { BatchBill } from '@/api/receiptBatch'
import type { Named } from '@/bills/settlement/types'
import { onShow, onUnload } from '@dcloudio/uni-app'
import { uniq } from 'es-toolkit'
import { computed, proxyRefs, ref, shallowRef } from 'vue'
import { navigateTo } from '@/common/utils/navigation'
import { toast } from '@/common/utils/toast'
import { useHandOver } from '@/composables/useHandOver'
import { useMask } from '@/composables/useMask'
import { useNews } from '@/composables/useNews'
import { useScans } from '@/composables/useScans'
import { useWayOut } from '@/composables/useWayOut'
import { matches, refreshed, scanQueryBillDetail, totalOf, withAdded } from './batch'
import { addedBills, billsInDoubt, scannedCodes, settledBills, SETTLEMENT_PAGE, settlementInfo, triedBatch } from './handOvers'

/** The bills that a cashier gathers to book them at one stroke. They live only as long as the page. */
export function useBatch() {
  const { leave, backFrom } = useWayOut()
  const { attempt } = useMask()
  const bills = shallowRef<BatchBill[]>([])
  const keywords = ref('')

  function forget() {
    addedBills.remove()
    settlementInfo.remove()
    triedBatch.remove()
    scannedCodes.remove()
  }
  // What a killed app has left behind belongs to another batch.
  forget()

  const scans = useScans({
    find: code => scanQueryBillDetail([code]),
    // No mask: it would swallow the next code.
    take([bill], code) {
      if (!bill?.isPossibleRecepayment) {
        const reason = bill?.tipMsg ?? `未找到单据${code}`
        toast(reason)
        return reason
      }
      toast(bills.value.some(({ billId }) => billId === bill.billId) ? '重复添加' : '添加成功')
      bills.value = withAdded(bills.value, [bill])
    },
  })
  const back = backFrom(() => bills.value.length > 0 || scans.codes.length > 0)

  onShow(() => {
    const added = addedBills.get() ?? []
    bills.value = withAdded(bills.value, added)
    addedBills.remove()
    // Waits a moment, since a browser first scrolls the page back to where it was.
    if (added.length)
      setTimeout(() => uni.pageScrollTo({ scrollTop: 0 }), 100)
    scannedCodes.get()?.forEach(scans.add)
    scannedCodes.remove()
  })

  async function refresh() {
    const asked = bills.value
    const fresh = await attempt(() => scanQueryBillDetail(asked.map(({ billNo = '' }) => billNo), uniq(asked.map(({ billCatId }) => billCatId))))
    if (!fresh)
      return
    bills.value = [...refreshed(asked, fresh), ...bills.value.filter(bill => !asked.includes(bill))]
    triedBatch.remove()
    billsInDoubt.settle(asked.map(({ billId }) => billId))
    uni.pageScrollTo({ scrollTop: 0 })
  }
  const toSettlement = useHandOver(SETTLEMENT_PAGE, refresh)

  // A browser's own buttons lead here and away again before the server has answered. What has been scanned since isn't booked yet, and stays.
  useNews('batchBooked', (billIds) => {
    bills.value = bills.value.filter(({ billId }) => !billIds.includes(billId))
    forget()
  })

  onUnload(forget)

  const amount = computed(() => totalOf(bills.value))

  async function next() {
    if (!await scans.areTaken())
      return
    leave(() => {
      settledBills.set(bills.value)
      toSettlement({ amount: amount.value })
    })
  }

  return proxyRefs({
    bills,
    keywords,
    shown: computed(() => bills.value.filter(bill => matches(bill, keywords.value))),
    amount,
    scans,
    change: (changed: BatchBill) => bills.value = bills.value.map(bill => bill.billId === changed.billId ? changed : bill),
    remove: (removed: BatchBill) => bills.value = bills.value.filter(({ billId }) => billId !== removed.billId),
    setHandler: ({ id, name }: Named) => bills.value = bills.value.map(bill => ({ ...bill, handledBy: id, handledName: name })),
    choose: () => leave(() => navigateTo('/pages/receiptBatch/selectBill/index')),
    next,
    back,
  })
}
