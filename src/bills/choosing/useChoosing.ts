import type { Named } from '../settlement/types'
import type { PartyRecord, Trade } from '../trade/types'
import type { Choosing } from './choice'
import type { Bill, Line, OfferedGoods, OfferedGoodsFilter, SpokenLine } from '@/api/bill'
import type { SelectorOption } from '@/components/public/pub-selector/choice'
import type { Draft } from '@/store/drafts'
import { onPullDownRefresh, onShow, onUnload } from '@dcloudio/uni-app'
import { isEqual, pick, pickBy } from 'es-toolkit'
import { computed, proxyRefs, ref, shallowRef, toRaw } from 'vue'
import { navigateTo } from '@/common/utils/navigation'
import { storage } from '@/common/utils/storage'
import { toast } from '@/common/utils/toast'
import { useHandedOver, useHandOver } from '@/composables/useHandOver'
import { useLeavePage } from '@/composables/useLeavePage'
import { useMask } from '@/composables/useMask'
import { useWayOut } from '@/composables/useWayOut'
import { onLoad } from '@/platform/page-load'
import { onReachBottom } from '@/platform/reach-bottom'
import { useDraft } from '../core/useDraft'
import { usualReason } from '../lines/rules'
import { moveToWarehouse } from '../trade/warehouse'
import { lineOf, pricedUnits } from './entry'
import { getGoodsSetup } from './goodsSetup'
import { spokenLine } from './spoken'
import { useEntries } from './useEntries'
import { useGoodsSearch } from './useGoodsSearch'

const isComplete = (party?: Named): party is Named => Boolean(party?.id)

/** The lines stay on their way until the next time that something is confirmed. */
function waitForIds(failure: unknown) {
  console.warn('line ids', failure)
}

/**
 * The page where the goods of a bill are chosen and their quantities typed. It works on the new
 * bill; opened with `isEdit` it hands what was chosen to the page that edits a saved one.
 */
export function useChoosing<P extends PartyRecord>(trade: Trade<P>, choosing: Choosing<P>) {
  const { names, lines: rules } = trade
  const { leave, back, giveUp, isClosed } = useWayOut()
  const closePage = useLeavePage()
  const { withMask, attempt } = useMask()
  const { answer } = useHandedOver(names.goods)

  const isEdit = ref(false)
  const draft = shallowRef<Draft>()
  /** For a saved bill, what was chosen since the page was opened. */
  const added = ref<Line[]>([])
  const party = shallowRef<PartyRecord>()
  const setup = shallowRef(getGoodsSetup(choosing.settings.key, choosing.settings.fixed))
  const state = ref<'preparing' | 'ready' | 'failed'>('preparing')

  const bill = () => draft.value!.bill
  const lines = computed(() => isEdit.value ? added.value : draft.value?.bill.billDetail ?? [])
  const layout = computed(() => ({ multiUnit: setup.value.multiUnit, gift: setup.value.gift && Boolean(rules.types.gift) }))

  /** For whom and from where the goods are offered. */
  const place = shallowRef<OfferedGoodsFilter>({ warehouseId: '' })
  const fixed = computed(() => ({ ...draft.value && choosing.fixed?.(bill(), isEdit.value), ...place.value }))
  const goods = useGoodsSearch(choosing.search, () => fixed.value)

  const entries = useEntries({
    layout: () => layout.value,
    unitsFor: offered => pricedUnits(offered, party.value ?? {}, rules),
    lineOf(entry, unit) {
      const line = lineOf(entry, unit, bill(), rules)
      return { ...line, returnReason: usualReason(line, rules) }
    },
    put,
  })
  onUnload(entries.stop)

  const chosenGoods = computed(() => new Set([...lines.value, ...entries.leaving.map(entry => entry.goods)].map(({ goodsId }) => goodsId)))

  /** A line that is on the bill already takes the place of its earlier self. */
  function put(fresh: Line[]) {
    const places = new Map(toRaw(lines.value).map(({ id }, index) => [id, index]))
    for (const line of fresh) {
      const known = places.get(line.id)
      if (known === undefined)
        lines.value.push(line)
      else
        lines.value[known] = line
    }
    if (!isEdit.value)
      draft.value?.changed()
  }

  /** Header and lines change together once all is known, unless the page has been left by then. */
  function change(fields?: Partial<Bill>) {
    if (isClosed())
      return
    Object.assign(bill(), fields)
    draft.value?.changed()
  }

  async function moveTo(record: P, warehouse: Named) {
    // What was typed for the party before is priced anew with the rest.
    await entries.confirm()
    const moved = await choosing.moveTo(toRaw(bill()), record, warehouse)
    change(moved && { ...moved, warehouseId: warehouse.id, warehouseName: warehouse.name })
  }

  async function takeFrom(warehouse: Named) {
    const moved = { ...toRaw(bill()) }
    await moveToWarehouse(moved, warehouse, trade)
    change(pick(moved, ['warehouseId', 'warehouseName', 'billDetail']))
  }

  const warehouse = computed(() => ({ id: draft.value?.bill.warehouseId ?? '', name: draft.value?.bill.warehouseName ?? '' }))

  let isPreset = false

  /** Party and warehouse: as chosen on the pages before, or as the bill says. */
  function chosenParties(): (Named | undefined)[] {
    return isEdit.value || isPreset
      ? [trade.party.of(bill()), warehouse.value]
      : [names.keys.party, names.keys.warehouse].map(key => storage.get<Named[]>(key)?.[0])
  }

  async function prepare() {
    const [chosen, store] = chosenParties()
    if (!isComplete(chosen) || !isComplete(store))
      return giveUp(`页面参数错误，未获取到${trade.party.noun}和仓库信息`)
    state.value = 'preparing'
    // Requests name the party by its id alone.
    place.value = { ...pickBy(trade.party.fields(chosen), (_, field) => field.endsWith('Id')), warehouseId: store.id }
    goods.narrow()
    try {
      const record = { ...chosen, ...await trade.party.load(chosen.id) }
      party.value = record
      if (trade.party.of(bill()).id !== chosen.id)
        await moveTo(record, store)
      else if (bill().warehouseId !== store.id)
        await takeFrom(store)
      state.value = 'ready'
      entries.arrange().catch(waitForIds)
    }
    catch (failure) {
      // Shown by the request layer. Prices for somebody else would be worse than none.
      console.warn('goods selection', failure)
      state.value = 'failed'
    }
  }

  const ownBrands = shallowRef<SelectorOption[]>([])

  onLoad((query) => {
    isEdit.value = query.isEdit === 'true'
    draft.value = useDraft(isEdit.value ? names.goods.key : names.keys.add)
    if (!draft.value)
      return
    bill().billDetail ??= []
    if (!isEdit.value)
      entries.keep(draft.value.beside(choosing.typedKey), bill().id)
    const presets = isEdit.value ? undefined : choosing.presets?.(query)
    isPreset = Boolean(presets)
    if (presets)
      change(presets)
    prepare()
    // Shown by the request layer. The server offers no other goods anyway.
    choosing.brands?.of(bill(), query).then(brands => ownBrands.value = brands, failure => console.warn('brands', failure))
  })

  onShow(() => {
    const fresh = getGoodsSetup(choosing.settings.key, choosing.settings.fixed)
    if (isEqual(fresh, setup.value))
      return
    const before = layout.value
    setup.value = fresh
    if (state.value === 'ready' && !isEqual(before, layout.value))
      entries.arrange().catch(waitForIds)
  })

  onPullDownRefresh(() => {
    goods.reload()
  })
  onReachBottom(() => {
    goods.next()
  })

  function confirm() {
    entries.confirm().catch(waitForIds)
    goods.forgetKeywords()
  }

  async function changeWarehouse(store?: Named) {
    if (!store || store.id === bill().warehouseId)
      return
    await attempt(async () => {
      await takeFrom(store)
      place.value = { ...place.value, warehouseId: store.id }
      storage.set(names.keys.warehouse, [store])
      goods.narrow()
    })
  }

  function takeMade(made: Line[]) {
    put(made)
    goods.forgetKeywords()
  }

  /** Only once the bill is the party's: the assistant prices its lines for him. */
  const voice = computed(() => state.value === 'ready' ? choosing.voice : undefined)

  function takeSpoken(said: SpokenLine) {
    put([spokenLine(said, bill(), rules, choosing.voice)])
  }

  const toFilter = useHandOver(choosing.filter, goods.narrow)
  const toEditor = useHandOver(names.line, takeMade)
  const toFlavours = useHandOver(choosing.flavours, takeMade)

  function openFilter() {
    if (choosing.brands)
      storage.set(choosing.brands.key, ownBrands.value)
    toFilter(goods.filter)
  }

  function openFlavours({ mainGoodsId, goodsId }: OfferedGoods) {
    toFlavours({ ...place.value, queryType: 10, stockQuery: goods.filter.stockQuery, mainGoodsId: mainGoodsId || goodsId, party: party.value })
  }

  /** Puts what is typed on the bill. False while the server has issued no ids for it. */
  async function placeEntered(): Promise<boolean> {
    const placed = entries.confirm()
    try {
      if (entries.leaving.length)
        await withMask(() => placed)
      return true
    }
    catch (failure) {
      waitForIds(failure)
      return false
    }
  }

  async function finish() {
    if (state.value !== 'ready' || !await placeEntered())
      return
    if (!lines.value.length) {
      toast('您还没有选择商品')
      return
    }
    leave(() => {
      if (isEdit.value) {
        answer(toRaw(added.value))
        closePage()
      }
      else {
        draft.value?.flush()
        navigateTo(names.pages.goodsList)
      }
    })
  }

  return proxyRefs({
    types: rules.types,
    draft,
    isEdit,
    state,
    setup,
    allows: computed(() => choosing.allows(bill())),
    party,
    warehouse,
    fixed,
    goods,
    entries,
    chosenGoods,
    canFinish: computed(() => state.value === 'ready' && (chosenGoods.value.size > 0 || entries.isAnyEntered)),
    put,
    voice,
    takeSpoken,
    prepare,
    confirm,
    changeWarehouse,
    ownBrands,
    openFilter,
    openSetup: () => navigateTo(choosing.settings.page),
    openEditor: (offered: OfferedGoods) => toEditor({ ...offered, unitQuantity: 1 }, `isAdd=true&isEdit=${isEdit.value}`),
    openFlavours,
    finish,
    back,
  })
}

export type ChoosingPage = ReturnType<typeof useChoosing>
