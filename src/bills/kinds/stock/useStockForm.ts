import type { Workplace } from './inProgress'
import type { StockBill } from '@/api/stockModel'
import { onUnload } from '@dcloudio/uni-app'
import { computed, toRaw } from 'vue'
import { useArrival } from '@/composables/useArrival'
import { useMask } from '@/composables/useMask'
import { onLoad } from '@/platform/page-load'
import { getPageOperPerm, GRANT_KEYS } from '../../core/permissions'
import { editAddress, isChanged, useInProgress } from './inProgress'

interface StockForm<B> {
  /** Until the server has answered. */
  blank: () => B
  create: () => Promise<B>
}

const isFilled = (value: unknown) => Array.isArray(value) ? value.length > 0 : Boolean(value) && typeof value !== 'object'

/** The page where a transfer or a profit/loss bill is entered. */
export function useStockForm<B extends StockBill>(place: Workplace<B>, { blank, create }: StockForm<B>) {
  const working = useInProgress(place)
  const { draft, bill, isEdit, change } = working
  const { attempt } = useMask()
  let isOver = false

  onLoad(({ edit }) => {
    working.open(edit === 'true', edit === 'true' ? undefined : blank)
  })

  /** Tells whether the bill has its id. What was entered while the server couldn't be reached stays. */
  async function ensureCreated(): Promise<boolean> {
    if (bill.value && !bill.value.id) {
      const created = await attempt(create, '单据创建中')
      const entered = Object.entries(toRaw(bill.value)).filter(([, value]) => isFilled(value))
      if (created && !bill.value.id)
        change({ ...created, ...Object.fromEntries(entered) })
    }
    return Boolean(bill.value?.id)
  }
  useArrival(ensureCreated)

  const hasChanges = () => Boolean(bill.value && isChanged(place, bill.value))

  /** Only once: by the second time its key may be that of the next bill. */
  function close() {
    if (!isOver)
      draft.value?.close()
    isOver = true
  }
  onUnload(() => hasChanges() || close())

  /** The bill is saved, and the page stays: from now on it edits a saved bill. */
  function markSaved(fields: Partial<B>) {
    const saved = { ...toRaw(bill.value!), ...fields }
    draft.value?.close()
    editAddress(place, saved)
    working.open(true)
  }

  return {
    ...working,
    markSaved,
    permissions: computed(() => getPageOperPerm(bill.value?.tblActions, isEdit.value ? GRANT_KEYS.edit : GRANT_KEYS.add)),
    ensureCreated,
    hasChanges,
    close,
  }
}
