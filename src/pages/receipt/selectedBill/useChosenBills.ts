import type { WriteoffRow } from '@/api/moneyModel'
import type { Group } from '@/bills/kinds/money/receipt/writeoffs'
import { onShow } from '@dcloudio/uni-app'
import { computed, proxyRefs, ref, shallowRef } from 'vue'
import {
  getFormModelStorage,
  getWriteoffs,
  handleCustomer,
  mergeFormModelStorage,
  setDestination,
  setWriteoffs,
} from '@/bills/kinds/money/receipt/inProgress'
import { RECEIPT_PAGES, VISIT_ROUTE } from '@/bills/kinds/money/receipt/start'
import { isOfType, RECEIPT_TYPE } from '@/bills/kinds/money/receipt/types'
import { groupOf, GROUPS, netOf, rowKey, typeObj } from '@/bills/kinds/money/receipt/writeoffs'
import { navigateTo } from '@/common/utils/navigation'
import { useWayOut } from '@/composables/useWayOut'
import { onLoad } from '@/platform/page-load'

/** The bills that a receipt pays, and how much of each. Every change is in the stored receipt at once. */
export function useChosenBills() {
  const { leave, back, giveUp } = useWayOut()
  const receipt = shallowRef(getFormModelStorage())
  const rows = shallowRef<WriteoffRow[]>([])
  const isEdit = ref(false)
  onLoad((query) => {
    isEdit.value = query.type === 'edit'
    if (!receipt.value.id)
      return giveUp('页面参数错误，未获取到单据信息')
    if (query.goto === 'selectBill' && query.isVisit === 'true')
      setDestination(VISIT_ROUTE)
    handleCustomer()
    if (isEdit.value)
      setWriteoffs(getFormModelStorage().writeoffs ?? [])
  })
  onShow(() => rows.value = getWriteoffs())

  function set(changed: WriteoffRow[]) {
    rows.value = changed
    setWriteoffs(changed)
  }

  /** Groups only get tabs of their own when there is more than one. */
  const tabs = computed(() => {
    const present = GROUPS.filter(group => rows.value.some(row => groupOf(row) === group))
    const groups = present.length > 1 ? present : []
    return [{ text: '全部', group: undefined }, ...groups.map(group => ({ text: typeObj[group], group }))]
  })
  const wanted = ref<Group>()
  const tabIndex = computed(() => Math.max(0, tabs.value.findIndex(({ group }) => group === wanted.value)))
  const group = computed(() => tabs.value[tabIndex.value].group)
  const shown = computed(() => group.value ? rows.value.filter(row => groupOf(row) === group.value) : rows.value)

  const open = (page: string) => leave(() => navigateTo(page))

  return proxyRefs({
    isEdit,
    rows,
    hasTabs: isOfType(receipt.value, RECEIPT_TYPE.DEBT),
    tabs,
    tabIndex,
    showTab: (index: number) => wanted.value = tabs.value[index].group,
    group,
    shown,
    amount: computed(() => netOf(shown.value, 'writeoffAmount')),
    change: (changed: WriteoffRow) => set(rows.value.map(row => rowKey(row) === rowKey(changed) ? changed : row)),
    remove: (removed: WriteoffRow) => set(rows.value.filter(row => rowKey(row) !== rowKey(removed))),
    /** An allocation takes the place of all that was chosen before. The server may also list bills that got nothing. */
    takeAllocation(allocated: WriteoffRow[], isChooseOther: boolean) {
      set(allocated.filter(({ writeoffAmount }) => Number(writeoffAmount)))
      mergeFormModelStorage({ isChooseOther })
    },
    add: () => open(RECEIPT_PAGES.selectBill),
    next: () => isEdit.value ? back() : open(RECEIPT_PAGES.settlement),
    back,
  })
}
