import type { BillButton, BillKind, Place, Settlement } from '../core/types'
import type { Bill, Line, PaymentLine } from '@/api/bill'
import { computed, proxyRefs, reactive, ref, shallowRef } from 'vue'
import { detailByid, saveReceipt } from '@/api/bill'
import { hideLoading, loading } from '@/common/utils/index'
import { canOpen, goBack } from '@/common/utils/navigation'
import { storage } from '@/common/utils/storage'
import { useArrival } from '@/composables/useArrival'
import { usePageBack } from '@/composables/usePageBack'
import { usePageResult } from '@/composables/usePageResult'
import { useWayOut } from '@/composables/useWayOut'
import { onLoad } from '@/platform/page-load'
import { STATES } from '../core/actions'
import { GRANT_KEYS } from '../core/permissions'
import { billButtons } from '../kinds/sale/constants'
import { isOnTheSpot } from '../kinds/sale/origin'
import { forEditor } from '../lines/links'
import { sumOf } from '../lines/sum'
import { isAwaited } from '../settlement/rules/payStatus'
import { businessTimeHint } from '../trade/useHeader'
import { changesOf, keyOf, useActions } from '../trade/useOldActions'

/** Pages that a saved bill goes back to, however many lie between. */
const HOMES = ['pages/sale/list/list', 'pages/visit/customer/detail']

/** How many pages lie above the lowest of those; without any, above the first page of all. */
function levelsToHome(): number {
  const routes = getCurrentPages().map(({ route }) => route)
  const home = HOMES.map(route => routes.indexOf(route)).find(index => index >= 0) ?? 0
  return routes.length - 1 - home
}

/** A saved bill, to be read and to be moved on. */
export function useDetail(kind: BillKind) {
  const bill = shallowRef<Bill>()
  const isLoading = ref(true)
  const isStrict = ref(false)
  const place = reactive<Place>({ page: 'detail', isAdd: false })
  let billId = ''
  let backLevel = 0
  let showsCodes = false

  onLoad((query) => {
    billId = query.billId ?? ''
    backLevel = Number(query.backLevel) || 0
    showsCodes = query.showQrcode === 'true'
    place.isAdd = query.isAdd === 'true'
    isStrict.value = query.strictMode === 'true'
  })

  /** The two fields that can be filled in here. What was typed and not sent yet outlives a reload. */
  const typed = reactive({ businessTime: '', receipt: '' })

  /** Counts what is asked and what is known: an answer that comes after either is out of date. */
  let version = 0

  function take(loaded?: Bill) {
    version++
    for (const field of ['businessTime', 'receipt'] as const) {
      if (typed[field] === (bill.value?.[field] ?? ''))
        typed[field] = loaded?.[field] ?? ''
    }
    bill.value = loaded
  }

  async function load() {
    isLoading.value = true
    const asked = ++version
    try {
      const loaded = await detailByid({ id: billId }, kind.cat)
      if (asked === version)
        take(loaded ?? undefined)
    }
    catch (failure) {
      // Shown by the request layer; what was loaded before stays.
      console.warn('bill', failure)
    }
    finally {
      isLoading.value = false
    }
  }

  /** Online payments that wait for the customer, shown to him at once after the bill was saved. */
  const unpaid = shallowRef<PaymentLine[]>([])

  async function arrive() {
    await load()
    // Only here: closing the codes loads the bill too, and must not open them again.
    if (showsCodes)
      unpaid.value = (bill.value?.billPayment ?? []).filter(isAwaited)
  }
  useArrival(arrive)

  const way = useWayOut()
  const back = () => way.leave(() => backLevel ? goBack(backLevel) : goBack(levelsToHome(), { animationType: 'none' }))
  usePageBack(back)

  const actions = useActions(kind, { bill: () => bill.value, grants: () => GRANT_KEYS.view, place: () => place, way })
  const { permissions, open } = actions

  /** Who has just sold on a visit or from his car may look at it, whatever his rights are. */
  const isAllowed = computed(() => permissions.value.bill_detail || Boolean(bill.value && isOnTheSpot(bill.value, place)))

  async function keepReceipt() {
    const { receipt } = typed
    loading()
    try {
      await saveReceipt({ id: billId, receipt }).finally(hideLoading)
      take({ ...bill.value!, receipt })
      uni.showToast({ title: '保存成功', icon: 'none' })
    }
    catch (failure) {
      console.warn('receipt', failure)
    }
  }

  /** The moment that the bill takes effect counts from what stands in the field, even when it is empty. */
  const timed = () => ({ businessTime: typed.businessTime, needUpdateBusinessTime: true })

  function handOver(url: string) {
    storage.set(kind.keys.data, { ...bill.value, businessTime: typed.businessTime })
    open(url)
  }

  function tap(button: BillButton) {
    const { edit, receipt, inactive, deapproval, active, feeActive } = billButtons
    const { detailUrl, act, actIfSure } = actions
    switch (button) {
      case edit:
        return open(`${kind.pages.edit}?billId=${billId}&isAdd=${place.isAdd}`)
      case receipt:
        return keepReceipt()
      case inactive:
        return actIfSure(button, { url: `${permissions.value.update ? kind.pages.edit : kind.pages.detail}?billId=${billId}` })
      case deapproval:
        return actIfSure(button, { url: detailUrl(billId) }, timed())
      case feeActive:
        return handOver(`${kind.pages.settlement}?edit=true&submit=true`)
      default:
        return act(
          [{ ...keyOf(bill.value!), ...button === active ? timed() : {} }],
          button.subUrl ?? '',
          { done: button.text, url: detailUrl(billId) },
        )
    }
  }

  const { expect } = usePageResult()

  function settle() {
    expect<Settlement>(kind.events.settled, settlement => take({ ...bill.value!, ...changesOf(settlement) }))
    handOver(`${kind.pages.settlement}?edit=true&submit=false`)
  }

  const showsLines = canOpen(kind.pages.lineView)

  function openLine(line: Line) {
    if (!showsLines || !bill.value)
      return
    const { customerId, customerName, dataSourceType, dataSourceId = '' } = bill.value
    storage.set(kind.keys.line, { ...forEditor(bill.value.billDetail, line), customerId, customerName, dataSourceType })
    open(`${kind.pages.lineView}?dataSourceId=${dataSourceId}`)
  }

  return proxyRefs({
    kind,
    bill,
    place,
    isLoading,
    isAllowed,
    isStrict,
    typed,
    canTime: computed(() => bill.value?.billState === STATES.CHECKED.code && !isStrict.value),
    hasReceipt: computed(() => bill.value?.billState === STATES.VALID.code),
    timeHint: businessTimeHint(),
    facts: computed(() => bill.value ? kind.facts(bill.value) : []),
    sums: computed(() => bill.value ? kind.sums(bill.value) : []),
    goodsAmount: computed(() => sumOf((bill.value?.billDetail ?? []).map(({ saleAmount }) => saleAmount))),
    showsSettlement: computed(() => Boolean(bill.value && kind.showsSettlement(bill.value, place))),
    bar: computed(() => bill.value && !isStrict.value ? kind.bar(bill.value, permissions.value, place) : { sub: [] }),
    permissions,
    menu: actions.menu,
    choose: actions.choose,
    tap,
    unpaid,
    settle,
    openLine,
    unfolded: actions.unfolded,
    unfold: actions.unfold,
    arrive,
    load,
    back,
  })
}

export type BillDetail = ReturnType<typeof useDetail>
