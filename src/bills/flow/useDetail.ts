import type { BillKind } from '../types'
import type { Bill } from '@/api/bill'
import { onLoad, onPullDownRefresh } from '@dcloudio/uni-app'
import { computed, proxyRefs, reactive, ref, shallowRef } from 'vue'
import { detailByid } from '@/api/bill'
import { goBack } from '@/common/utils/navigation'
import { useArrival } from '@/composables/useArrival'
import { usePageBack } from '@/composables/usePageBack'
import { useWayOut } from '@/composables/useWayOut'
import { originOf } from '../kinds/sale/origin'
import { sumOf } from '../lines/sum'
import { getPageOperPerm, GRANT_KEYS } from '../permissions'

/** Pages that a saved bill goes back to, however many lie between. */
const HOMES = ['pages/sale/list/list', 'pages/visit/customer/detail']

/** How many pages lie above the lowest of those; without any, above the first page of all. */
function levelsToHome(): number {
  const routes = getCurrentPages().map(({ route }) => route)
  const home = HOMES.map(route => routes.indexOf(route)).find(index => index >= 0) ?? 0
  return routes.length - 1 - home
}

/** A saved bill, to be read. */
export function useDetail(kind: BillKind) {
  const bill = shallowRef<Bill>()
  const isLoading = ref(false)
  let billId = ''
  let backLevel = 0
  let isAdd = false

  onLoad((query) => {
    billId = query?.billId ?? ''
    backLevel = Number(query?.backLevel) || 0
    isAdd = query?.isAdd === 'true'
  })

  async function load() {
    isLoading.value = true
    try {
      bill.value = await detailByid({ id: billId }, kind.cat) ?? undefined
    }
    catch (failure) {
      // Shown by the request layer; what was loaded before stays.
      console.warn('bill', failure)
    }
    finally {
      isLoading.value = false
    }
  }

  useArrival(load)
  onPullDownRefresh(load)

  const { leave } = useWayOut()
  const back = () => leave(() => goBack(backLevel || levelsToHome()))
  usePageBack(back)

  /** Who has just sold on a visit or from his car may look at it, whatever his rights are. */
  const isAllowed = computed(() => {
    const { isVisit, isCar } = originOf(bill.value ?? {})
    return getPageOperPerm(bill.value?.tblActions, GRANT_KEYS.view).bill_detail || (isAdd && (isVisit || isCar))
  })

  const unfolded = reactive({ header: false, goods: true, sums: false })

  return proxyRefs({
    kind,
    bill,
    isLoading,
    isAllowed,
    facts: computed(() => bill.value ? kind.facts(bill.value) : []),
    sums: computed(() => bill.value ? kind.sums(bill.value) : []),
    goodsAmount: computed(() => sumOf((bill.value?.billDetail ?? []).map(({ saleAmount }) => saleAmount))),
    unfolded,
    unfold: (cards: Partial<typeof unfolded>) => Object.assign(unfolded, cards),
    load,
    back,
  })
}

export type BillDetail = ReturnType<typeof useDetail>
