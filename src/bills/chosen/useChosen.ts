import type { BillKind } from '../core/types'
import type { Line } from '@/api/bill'
import { onReachBottom } from '@dcloudio/uni-app'
import { computed, proxyRefs, reactive, ref } from 'vue'
import { calc } from '@/common/utils/calc'
import { escapeHtml } from '@/common/utils/html'
import { canOpen, goBack, navigateTo } from '@/common/utils/navigation'
import { showModal } from '@/common/utils/plugin'
import { storage } from '@/common/utils/storage'
import { usePageResult } from '@/composables/usePageResult'
import { useWayOut } from '@/composables/useWayOut'
import { useDraft } from '../core/useDraft'
import { originOf } from '../kinds/sale/origin'
import { useRelatedGoods } from '../kinds/selling/useRelatedGoods'
import { figure } from '../lines/calculation'
import { forEditor, withEdited } from '../lines/links'
import { sumOf } from '../lines/sum'
import { useReturnReasons } from '../trade/useReturnReasons'

/** Rows are drawn as the user comes to them: a bill can have hundreds. */
const PAGE = 20

/** The goods of a new bill, looked over before its header is filled in. */
export function useChosen(kind: BillKind) {
  const draft = useDraft(kind.keys.add)
  if (!draft)
    return undefined
  const { bill } = draft
  const changed = () => draft.changed()

  const { leave } = useWayOut()
  const { expect } = usePageResult()
  const related = useRelatedGoods(kind, () => bill)
  const areReasonsComplete = useReturnReasons(kind, changed)

  const { isOrder, isExhibitIn } = originOf(bill)
  /** Such a bill has all its goods already. */
  const bringsRelated = !isOrder && !isExhibitIn
  let isRelatedLoaded = false
  const hasNothingRelated = ref(false)

  const isManaging = ref(false)
  const checked = reactive(new Set<string>())
  const checkable = computed(() => bill.billDetail.filter(({ associatedFlag }) => !associatedFlag))
  const isAllChecked = computed(() => checkable.value.length > 0 && checkable.value.every(({ id }) => checked.has(id)))

  const shownCount = ref(PAGE)
  onReachBottom(() => {
    if (shownCount.value < bill.billDetail.length)
      shownCount.value += PAGE
  })

  const sum = computed(() => {
    const total = sumOf(bill.billDetail.map(({ saleAmount }) => saleAmount))
    const [whole, decimals = '00'] = calc(total).toFixed().split('.')
    return { whole, decimals }
  })

  function setLines(lines: Line[], isRelatedKept = false) {
    bill.billDetail = lines
    isRelatedLoaded &&= isRelatedKept
    changed()
  }

  function toggleManaging() {
    isManaging.value = !isManaging.value
    checked.clear()
  }

  function toggle({ id }: Line) {
    if (!checked.delete(id))
      checked.add(id)
  }

  function toggleAll() {
    const isEvery = isAllChecked.value
    checked.clear()
    if (!isEvery)
      checkable.value.forEach(({ id }) => checked.add(id))
  }

  function note(line: Line, notes: Pick<Line, 'remarks' | 'returnReason'>) {
    Object.assign(line, notes)
    changed()
  }

  function remove(line: Line) {
    setLines(bill.billDetail.filter(({ id }) => id !== line.id))
  }

  function removeChecked() {
    if (!checked.size)
      return
    const isEvery = isAllChecked.value
    showModal({
      title: '提示',
      content: `您确定要删除${isEvery ? '所有' : '所选择的'}商品吗？`,
      success: ({ confirm }) => {
        if (!confirm)
          return
        // What came along with goods goes with the last of them.
        setLines(isEvery ? [] : bill.billDetail.filter(({ id }) => !checked.has(id)))
        checked.clear()
        isManaging.value &&= !isEvery
      },
    })
  }

  const canEdit = canOpen(kind.pages.lineEditor)

  function edit(line: Line) {
    if (!canEdit)
      return
    const opened = forEditor(bill.billDetail, line)
    storage.set(kind.keys.line, opened)
    expect<Line[]>(kind.events.lineEdited, (edited) => {
      const lines = withEdited(bill.billDetail, opened, edited)
      const isEmptied = lines.length < bill.billDetail.length
      setLines(lines, !isEmptied && edited.every(({ associatedFlag }) => associatedFlag))
    })
    navigateTo(kind.pages.lineEditor)
  }

  /** They are taken over as a block, in place of the earlier ones. */
  async function takeRelated(): Promise<boolean> {
    const lines = await related.ask()
    if (!lines)
      return false
    setLines([...checkable.value, ...lines])
    isRelatedLoaded = true
    return true
  }

  async function showRelated() {
    if (await takeRelated())
      hasNothingRelated.value = checkable.value.length === bill.billDetail.length
  }

  /** The first thing that keeps these goods from being sold; the user is told, and led to where he can mend it. */
  function objection(): boolean {
    if (!bill.billDetail.length) {
      showModal({
        title: '提示',
        content: '商品不能为空，点击确定返回上一页添加商品',
        showCancel: false,
        success: ({ confirm }) => confirm && leave(goBack),
      })
      return true
    }
    const undated = canEdit && bill.billDetail.find(({ isEnableExpiration, unitQuantity, manufactureDate }) =>
      isEnableExpiration && figure(unitQuantity) < 0 && !manufactureDate)
    if (undated) {
      showModal({
        title: '提示',
        content: `${escapeHtml(undated.name)}的生产日期不能为空，是否立即去录入？`,
        confirmText: '去录入',
        success: ({ confirm }) => confirm && edit(undated),
      })
    }
    return Boolean(undated)
  }

  async function goOn() {
    if (objection())
      return
    if (bringsRelated && !isRelatedLoaded && !await takeRelated())
      return
    leave(() => {
      if (areReasonsComplete(bill.billDetail))
        navigateTo(kind.pages.add)
    })
  }

  return proxyRefs({
    kind,
    bill,
    related,
    bringsRelated,
    hasNothingRelated,
    closeNotice: () => hasNothingRelated.value = false,
    isManaging,
    checked,
    isAllChecked,
    shownLines: computed(() => bill.billDetail.slice(0, shownCount.value)),
    goodsCount: computed(() => new Set(bill.billDetail.map(({ goodsId }) => goodsId)).size),
    sum,
    toggleManaging,
    toggle,
    toggleAll,
    note,
    remove,
    removeChecked,
    edit,
    showRelated,
    goOn,
    back: () => leave(goBack),
  })
}

export type Chosen = NonNullable<ReturnType<typeof useChosen>>
