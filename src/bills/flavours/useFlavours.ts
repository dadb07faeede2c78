import type { FlavourQuery } from '../choosing/choice'
import type { GoodsSource } from '../choosing/useGoodsSearch'
import type { LinePolicy } from '../lines/policy'
import type { PricedParty, PricedUnit } from '../lines/price'
import type { Trade } from '../trade/types'
import type { Amount, Portion } from './portion'
import type { Bill, Line, Num, OfferedGoods } from '@/api/bill'
import type { HandOver } from '@/composables/useHandOver'
import { computed, markRaw, proxyRefs, ref, shallowReactive, shallowRef } from 'vue'
import { storage } from '@/common/utils/storage'
import { toast } from '@/common/utils/toast'
import { useHandedOver } from '@/composables/useHandOver'
import { useLeavePage } from '@/composables/useLeavePage'
import { useMask } from '@/composables/useMask'
import { useWayOut } from '@/composables/useWayOut'
import { isEntered } from '../choosing/entry'
import { useLineIds } from '../lines/useLineIds'
import { counted, countGifts, divide, emptyTotal, linesOf, portionOf, textOf } from './portion'

export interface FlavourChoice {
  from: HandOver<FlavourQuery, Line[]>
  load: GoodsSource
  /** What the request carries besides what was handed over. */
  fixed?: object
}

/** Page size of the request: no goods has more flavours than that. */
const ALL = 100

function followed(portion: Portion): Portion {
  return { ...portion, sold: shallowReactive(portion.sold), gift: shallowReactive(portion.gift) }
}

/**
 * The page where one total is spread over the flavours of a goods. The lines go to the page that
 * opened it; whoever goes back adds nothing.
 */
export function useFlavours({ lines: rules }: Pick<Trade, 'lines'>, choice: FlavourChoice) {
  return useSpreading(choice, {
    emptyQuantity: rules.emptyQuantity,
    hasGifts: Boolean(rules.types.gift),
    portionOf: (goods, party) => portionOf(goods, party, rules),
    linesOf: (flavours, { giftIds, warehouseId }) => linesOf(flavours, giftIds, { warehouseId } as Bill, rules),
  })
}

/** How flavours are priced and become lines. */
interface SpreadRules extends Pick<LinePolicy, 'emptyQuantity'> {
  hasGifts: boolean
  portionOf: (goods: OfferedGoods, party: PricedParty) => Portion
  linesOf: (flavours: Portion[], spread: { giftIds: string[], warehouseId?: string, isUnitChosen: boolean }) => Line[]
}

/** What `useFlavours` is built on. Transfers, which have no trade, use it with `rules` of their own. */
export function useSpreading(choice: FlavourChoice, rules: SpreadRules) {
  const leavePage = useLeavePage()
  const { leave, back } = useWayOut()
  const { attempt } = useMask()
  const ids = useLineIds()

  const { given: query, answer: handBack } = useHandedOver(choice.from)
  storage.remove(choice.from.key)

  // Opened by its address alone, the page has no goods to show.
  const state = ref<'loading' | 'ready' | 'failed'>(query ? 'loading' : 'ready')
  const flavours = shallowRef<Portion[]>([])
  const total = shallowRef<Portion>()
  const ticked = ref(new Set<number>())
  let isUnitChosen = false

  const name = computed(() => flavours.value[0]?.goods.name?.split('【')[0] ?? '')
  const wanted = computed(() => textOf(total.value ? [total.value] : []))
  const spread = computed(() => textOf(flavours.value))
  const isSpread = computed(() => hasAmount() && wanted.value === spread.value)

  function hasAmount() {
    return Boolean(total.value) && [total.value!.sold, total.value!.gift].some(isEntered)
  }

  async function load() {
    if (!query)
      return
    const { party = {}, ...filter } = query
    state.value = 'loading'
    try {
      const answer = await choice.load({
        data: { ...filter, ...choice.fixed, unitType: 0 },
        page: { current: 1, size: ALL, total: 0, orders: [] },
      })
      flavours.value = (answer?.records ?? []).map(goods => followed(rules.portionOf(markRaw(goods), party)))
      total.value = flavours.value.length ? followed(emptyTotal(flavours.value[0])) : undefined
      state.value = 'ready'
    }
    catch (failure) {
      // The request layer has shown the failure.
      console.warn('flavours', failure)
      state.value = 'failed'
    }
  }

  load()

  function type(amount: Amount, { goods }: Portion, unitQuantity: Num) {
    amount.unitQuantity = unitQuantity
    amount.quantity = counted(amount, goods, rules).quantity
  }

  /** When the user leaves a field, it shows the quantity as it can be sold. */
  function round(amount: Amount, { goods }: Portion) {
    if (isEntered(amount))
      Object.assign(amount, counted(amount, goods, rules))
  }

  function chooseUnit(amount: Amount, portion: Portion, unit: PricedUnit) {
    isUnitChosen = true
    amount.unit = unit
    Object.assign(amount, counted(amount, portion.goods, rules))
  }

  function toggle(place: number) {
    if (!ticked.value.delete(place))
      ticked.value.add(place)
  }

  function spreadEvenly() {
    if (!total.value || !hasAmount())
      return toast('请先输入合计数量')
    if (!ticked.value.size)
      return toast('请选择要参与均分的口味商品')
    flavours.value = divide(total.value, flavours.value, [...ticked.value]).map(followed)
  }

  async function add() {
    if (!isSpread.value)
      return
    // If the server gives no ids, everything stays as it was typed.
    const giftIds = await attempt(() => ids.take(countGifts(flavours.value)))
    if (!giftIds)
      return
    leave(() => {
      handBack(rules.linesOf(flavours.value, { giftIds, warehouseId: query?.warehouseId, isUnitChosen }))
      leavePage()
    })
  }

  return proxyRefs({
    hasGifts: rules.hasGifts,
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
    back,
  })
}

export type Flavours = ReturnType<typeof useFlavours>
