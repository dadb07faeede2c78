import type { Gate, PartyRecord, Trade } from '../trade/types'
import type { Bill, Line } from '@/api/bill'
import { computed, proxyRefs, ref } from 'vue'
import { idsOf } from '@/common/utils/ids'
import { navigateTo } from '@/common/utils/navigation'
import { askUser } from '@/common/utils/plugin'
import { useTicks } from '@/composables/useTicks'
import { useWayOut } from '@/composables/useWayOut'
import { onReachBottom } from '@/platform/reach-bottom'
import { useDraft } from '../core/useDraft'
import { cameAlong, withoutLines } from '../lines/links'
import { sumOf } from '../lines/sum'
import { hasNoWaitingGoods, passes } from '../trade/gates'
import { useTradePage } from '../trade/useTradePage'

/** What a bill type decides about the page of its chosen goods. */
interface ChosenGoods<P extends PartyRecord = PartyRecord> {
  gates: Gate<P>[]
  /** Asked before ticked lines are deleted. */
  question?: (isAll: boolean) => string
  /** The lines that stay when `gone` are deleted. `isAll`: the user has ticked all that can be deleted. */
  without?: (lines: Line[], gone: Set<string>, isAll: boolean) => Line[]
  /** Whether this page has a button that adds goods. It is for bills made from an order: the page below offers only the order's goods. */
  mayAdd?: (bill: Bill) => boolean
}

export const deletionQuestion = (isAll: boolean) => `您确定要删除${isAll ? '所有' : '所选择的'}商品吗？`

/** Rows are drawn as the user comes to them: a bill can have hundreds. */
const PAGE = 20

/** The goods of a new bill, looked over before its header is filled in. */
export function useChosen<P extends PartyRecord>(trade: Trade<P>, { gates, question, without = withoutLines, mayAdd }: ChosenGoods<P>) {
  const draft = useDraft(trade.names.keys.add)
  if (!draft)
    return undefined
  const { bill } = draft
  const changed = () => draft.changed()

  const way = useWayOut()
  const page = useTradePage(trade, { bill: () => bill, way, changed })

  const isManaging = ref(false)
  // A line that came with other goods can't be ticked, since it can't be deleted alone.
  const ticks = useTicks(() => bill.billDetail.filter(line => !cameAlong(line)), ({ id }) => id)
  const isAllChecked = computed(() => ticks.extent.value === 'all')

  const shownCount = ref(PAGE)
  onReachBottom(() => {
    if (shownCount.value < bill.billDetail.length)
      shownCount.value += PAGE
  })

  function toggleManaging() {
    isManaging.value = !isManaging.value
    ticks.clear()
  }

  function note(line: Line, notes: Pick<Line, 'remarks' | 'returnReason'>) {
    Object.assign(line, notes)
    changed()
  }

  async function removeChecked() {
    const isAll = isAllChecked.value
    const gone = new Set(idsOf(ticks.ticked.value))
    if (!gone.size || (question && !await askUser({ title: '提示', content: question(isAll) })))
      return
    page.setLines(without(bill.billDetail, gone, isAll))
    ticks.clear()
    isManaging.value &&= !isAll
  }

  async function goOn() {
    if (await passes([hasNoWaitingGoods, ...gates], page))
      way.leave(() => navigateTo(trade.names.pages.add))
  }

  return proxyRefs({
    ...page,
    isManaging,
    isChecked: ticks.isTicked,
    checkedCount: computed(() => ticks.ticked.value.length),
    isAllChecked,
    shownLines: computed(() => bill.billDetail.slice(0, shownCount.value)),
    goodsCount: computed(() => new Set(bill.billDetail.map(({ goodsId }) => goodsId)).size),
    sum: computed(() => sumOf(bill.billDetail.map(trade.lines.amountOf))),
    canAdd: computed(() => mayAdd?.(bill) ?? false),
    toggleManaging,
    toggle: ticks.toggle,
    toggleAll: ticks.toggleAll,
    note,
    remove: ({ id }: Line) => page.setLines(without(bill.billDetail, new Set([id]), false)),
    removeChecked,
    goOn,
  })
}

export type Chosen = NonNullable<ReturnType<typeof useChosen>>
