import type { DispatchBill } from '@/api/dispatch'
import type { StockLine } from '@/api/stockModel'
import { computed, proxyRefs } from 'vue'
import * as api from '@/api/dispatch'
import { getWarehouseList } from '@/api/warehouse'
import { EDITING } from '@/bills/actions/button'
import { useActing } from '@/bills/actions/useActing'
import { useSavedBill } from '@/bills/actions/useSavedBill'
import { ACTIONS, ENDED_STATES, STATES } from '@/bills/core/actions'
import { GRANT_KEYS } from '@/bills/core/permissions'
import { startStockBill } from '@/bills/kinds/stock/begin'
import { barOf, offered, stepsOf } from '@/bills/kinds/stock/buttons'
import { editAddress } from '@/bills/kinds/stock/saved'
import { useArrival } from '@/composables/useArrival'
import { useHandOver } from '@/composables/useHandOver'
import { useMask } from '@/composables/useMask'
import { onLoad } from '@/platform/page-load'
import { EventKey, LINE_EDITOR, transfers, VOIDING } from '../constants'

/** A saved transfer, on its way through its states. */
export function useTransferDetail() {
  let billId = ''
  const { attempt } = useMask()
  /** The time that was chosen for the next step. It outlives a reload for as long as that step is open. */
  let chosen: Pick<DispatchBill, 'billState' | 'dispatchState' | 'businessTime'> | undefined

  async function fetch() {
    const found = billId ? await api.getBillDetail(billId) : undefined
    if (found && (found.billState !== chosen?.billState || found.dispatchState !== chosen?.dispatchState))
      chosen = undefined
    return found && { ...found, ...chosen }
  }

  const saved = useSavedBill<DispatchBill>({ fetch, grants: () => GRANT_KEYS.view })
  const { bill, permissions, load, renew } = saved
  const acting = useActing({
    act: (bills, action, ignoreError) => api.doAction(bills, action, 1, ignoreError),
    read: api.getBillDetail,
    tells: [EventKey.DISPATCH_LIST_REFRESH],
    failed: saved.recheck,
  })

  onLoad((query) => {
    billId = query.id ?? query.billId ?? ''
  })
  useArrival(load)

  const keyOf = () => ({ billId: bill.value!.id, billNo: bill.value!.billNo })

  const step = stepsOf(acting, () => bill.value!, () => attempt(renew))
  const timed = () => ({ businessTime: bill.value!.businessTime ?? '', needUpdateBusinessTime: true })

  /** The copy keeps only a warehouse that the user may take goods from. */
  async function copyOf(): Promise<DispatchBill> {
    const copy = { ...await api.copy(keyOf()), billState: STATES.DRAFT.code }
    const own = await getWarehouseList({ data: { keywords: '', status: false }, page: { current: 1, size: 9999, total: 0 } }, { hasAll: false })
    return own?.records?.some(({ id }) => id === copy.outWarehouseId) ? copy : { ...copy, outWarehouseId: '', outWarehouseName: '' }
  }

  async function startCopy() {
    const copy = await attempt(copyOf)
    if (copy && !acting.way.isClosed())
      await startStockBill(transfers, { copy })
  }

  const change = async () => acting.open(await editAddress(transfers, bill.value!))

  const bar = computed(() => {
    const may = permissions.value
    if (!bill.value || ENDED_STATES.includes(bill.value.billState))
      return barOf()
    return barOf(
      may.update && { ...EDITING, run: change },
      may.send_out && step(ACTIONS.SEND_OUT),
      may.send_and_take && step(ACTIONS.SEND_AND_TAKE),
      may.cancel_send_out_batch && step(ACTIONS.CANCEL_SEND_OUT_BATCH),
      may.take_over && step(ACTIONS.TAKE_OVER, timed),
      may.inactive && step(ACTIONS.INACTIVE),
    )
  })

  const menu = computed(() => {
    const may = permissions.value
    return offered(
      may.new_copy && { ...ACTIONS.NEW_COPY, run: startCopy },
      may.new && { ...ACTIONS.NEW, run: () => startStockBill(transfers) },
      may.cancel && step(VOIDING),
      may.red && step(ACTIONS.RED),
    )
  })

  function setTime(businessTime?: string) {
    const { billState, dispatchState } = bill.value!
    chosen = { billState, dispatchState, businessTime }
    saved.take({ ...bill.value!, ...chosen })
  }

  const toEditor = useHandOver(LINE_EDITOR, () => {})

  return proxyRefs({
    ...saved,
    bar,
    menu,
    setTime,
    openLine: (line: StockLine) => toEditor(line, `allocateType=${bill.value!.allocateType}&isDetail=true`),
  })
}
