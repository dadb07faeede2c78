import type { BillKind } from '../core/types'
import type { PricedParty, PricedUnit } from '../lines/price'
import type { Amount, Portion } from './portion'
import type { Num, OfferedGoodsFilter } from '@/api/bill'
import { computed, markRaw, proxyRefs, ref, shallowReactive, shallowRef } from 'vue'
import { hideLoading, loading } from '@/common/utils/index'
import { storage } from '@/common/utils/storage'
import { useLeavePage } from '@/composables/useLeavePage'
import { useWayOut } from '@/composables/useWayOut'
import { onLoad } from '@/platform/page-load'
import { isEntered } from '../choosing/entry'
import { useLineIds } from '../lines/useLineIds'
import { counted, countGifts, divide, linesOf, portionOf, textOf, totalOf } from './portion'

/** What the page is opened with: which flavours are offered, and who buys them. */
export interface FlavourQuery extends OfferedGoodsFilter {
  party?: PricedParty
}

/** More flavours than any goods has. */
const ALL = 100

function followed(portion: Portion): Portion {
  return { ...portion, sold: shallowReactive(portion.sold), gift: shallowReactive(portion.gift) }
}

/**
 * The page where one total is spread over the flavours of a goods. The lines go to the page that
 * opened it; whoever goes back adds nothing.
 */
export function useFlavours(kind: BillKind) {
  const leavePage = useLeavePage()
  const { leave } = useWayOut()
  const ids = useLineIds()

  let query: FlavourQuery | undefined
  const state = ref<'loading' | 'ready' | 'failed'>('loading')
  const flavours = shallowRef<Portion[]>([])
  const total = shallowRef<Portion>()
  const ticked = ref(new Set<number>())

  const name = computed(() => flavours.value[0]?.goods.name?.split('【')[0] ?? '')
  const wanted = computed(() => textOf(total.value ? [total.value] : []))
  const spread = computed(() => textOf(flavours.value))
  const isSpread = computed(() => wanted.value !== '' && wanted.value === spread.value)

  async function load() {
    if (!query)
      return
    const { party = {}, ...filter } = query
    state.value = 'loading'
    try {
      const answer = await kind.choice.load({
        data: { ...filter, unitType: 0 },
        page: { current: 1, size: ALL, total: 0, orders: [] },
      })
      flavours.value = (answer?.records ?? []).map(goods => followed(portionOf(markRaw(goods), party, kind)))
      total.value = flavours.value.length ? followed(totalOf(flavours.value[0])) : undefined
      state.value = 'ready'
    }
    catch (failure) {
      // Shown by the request layer.
      console.warn('flavours', failure)
      state.value = 'failed'
    }
  }

  onLoad(() => {
    query = storage.get<FlavourQuery>(kind.keys.flavours)
    storage.remove(kind.keys.flavours)
    // Opened by its address alone, the page has no goods to show.
    if (!query)
      state.value = 'ready'
    load()
  })

  function type(amount: Amount, { goods }: Portion, unitQuantity: Num) {
    amount.unitQuantity = unitQuantity
    amount.quantity = counted(amount, goods, kind).quantity
  }

  /** Shows what the quantity comes to, once the typing is over. */
  function round(amount: Amount, { goods }: Portion) {
    if (isEntered(amount))
      Object.assign(amount, counted(amount, goods, kind))
  }

  function chooseUnit(amount: Amount, portion: Portion, unit: PricedUnit) {
    amount.unit = unit
    Object.assign(amount, counted(amount, portion.goods, kind))
  }

  function toggle(place: number) {
    if (!ticked.value.delete(place))
      ticked.value.add(place)
  }

  function refuse(title: string) {
    uni.showToast({ title, icon: 'none' })
  }

  function spreadEvenly() {
    if (!total.value || ![total.value.sold, total.value.gift].some(isEntered))
      return refuse('请先输入合计数量')
    if (!ticked.value.size)
      return refuse('请选择要参与均分的口味商品')
    flavours.value = divide(total.value, flavours.value, [...ticked.value]).map(followed)
  }

  async function add() {
    if (!isSpread.value)
      return
    loading()
    try {
      const lines = linesOf(flavours.value, await ids.take(countGifts(flavours.value)), { warehouseId: query?.warehouseId }, kind)
      leave(() => {
        uni.$emit(kind.events.flavoursAdded, lines)
        leavePage()
      })
    }
    catch (failure) {
      // All stays as typed until ids can be had.
      console.warn('line ids', failure)
    }
    finally {
      hideLoading()
    }
  }

  return proxyRefs({
    state,
    name,
    total,
    flavours,
    ticked,
    wanted,
    spread,
    isSpread,
    load,
    type,
    round,
    chooseUnit,
    toggle,
    spreadEvenly,
    add,
    leave: () => leave(leavePage),
  })
}

export type Flavours = ReturnType<typeof useFlavours>
