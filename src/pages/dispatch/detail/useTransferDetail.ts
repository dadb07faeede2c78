import type { DispatchBill } from '@/api/dispatch'
import type { StockLine } from '@/api/stockModel'
import type { StockButton } from '@/bills/kinds/stock/buttons'
import { computed, proxyRefs } from 'vue'
import * as api from '@/api/dispatch'
import { getWarehouseList } from '@/api/warehouse'
import { useActing } from '@/bills/actions/useActing'
import { useSavedBill } from '@/bills/actions/useSavedBill'
import { GRANT_KEYS } from '@/bills/core/permissions'
import { barOf, offered } from '@/bills/kinds/stock/buttons'
import { editAddress, startStockBill } from '@/bills/kinds/stock/inProgress'
import { askUser } from '@/common/utils/plugin'
import { useArrival } from '@/composables/useArrival'
import { useHandOver } from '@/composables/useHandOver'
import { useMask } from '@/composables/useMask'
import { onLoad } from '@/platform/page-load'
import { ActionCode, CANCEL_QUESTION, ENDED, EventKey, LINE_EDITOR, transfers } from '../constants'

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
  const { bill, permissions, load } = saved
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

  function button(look: { text: string, icon?: string }, action: string, question?: string): StockButton {
    async function run() {
      if (question && !await askUser({ title: '提示', content: question }))
        return
      const time = action === ActionCode.RECEIVE && { businessTime: bill.value!.businessTime ?? '', needUpdateBusinessTime: true }
      await acting.act({ ...keyOf(), ...time }, action, () => attempt(load))
    }
    return { ...look, run }
  }

  /** The copy keeps only a warehouse that the user may take goods from. */
  async function copyOf(): Promise<DispatchBill> {
    const copy = await api.copy(keyOf())
    const own = await getWarehouseList({ data: { keywords: '', status: false }, page: { current: 1, size: 9999, total: 0 } }, { hasAll: false })
    return own?.records?.some(({ id }) => id === copy.outWarehouseId) ? copy : { ...copy, outWarehouseId: '', outWarehouseName: '' }
  }

  async function startCopy() {
    const copy = await attempt(copyOf)
    if (copy)
      await startStockBill(transfers, { copy })
  }

  const change = async () => acting.open(await editAddress(transfers, bill.value!))

  const bar = computed(() => {
    const may = permissions.value
    if (!bill.value || ENDED.includes(bill.value.billState))
      return barOf()
    return barOf(
      may.update && { text: '修改', icon: 'edit', run: change },
      may.send_out && button({ text: '发货', icon: 'navigate' }, ActionCode.SEND),
      may.send_and_take && button({ text: '发货并收货', icon: 'effect' }, ActionCode.SENDANDRECEIVE),
      may.cancel_send_out_batch && button({ text: '取消发货', icon: 'delivery-cancel' }, ActionCode.CANCELSEND),
      may.take_over && button({ text: '收货', icon: 'effect' }, ActionCode.RECEIVE),
      may.inactive && button({ text: '取消生效' }, ActionCode.INACTIVE, '将对单据进行取消生效操作，请确认是否继续？'),
    )
  })

  const menu = computed(() => {
    const may = permissions.value
    return offered(
      may.new_copy && { text: '复制', icon: 'copy', run: startCopy },
      may.new && { text: '新增', icon: 'add', run: () => startStockBill(transfers) },
      may.cancel && button({ text: '作废', icon: 'discard' }, ActionCode.CANCEL, CANCEL_QUESTION),
      may.red && button({ text: '红冲', icon: 'exchange' }, ActionCode.RED, '红冲操作将生成一个与原单对冲的红单，该操作不可逆，请确认是否继续？'),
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
