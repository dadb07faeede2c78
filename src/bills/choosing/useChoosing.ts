import type { PartyRecord, Trade } from '../trade/types'
import type { Choosing } from './choice'
import type { Bill, Line, OfferedGoods, SpokenLine } from '@/api/bill'
import type { SelectorOption } from '@/components/public/pub-selector/choice'
import type { Draft } from '@/store/drafts'
import { onPullDownRefresh, onShow, onUnload } from '@dcloudio/uni-app'
import { isEqual, pick } from 'es-toolkit'
import { computed, proxyRefs, ref, shallowRef, toRaw } from 'vue'
import { navigateTo } from '@/common/utils/navigation'
import { storage } from '@/common/utils/storage'
import { toast } from '@/common/utils/toast'
import { useHandedOver, useHandOver } from '@/composables/useHandOver'
import { useLeavePage } from '@/composables/useLeavePage'
import { useMask } from '@/composables/useMask'
import { useWayOut } from '@/composables/useWayOut'
import { onLoad } from '@/platform/page-load'
import { markPage, pageMark } from '@/platform/page-mark'
import { onReachBottom } from '@/platform/reach-bottom'
import { useDraft } from '../core/useDraft'
import { mainGoodsOf } from '../lines/goodsFacts'
import { OWN_PRICE, pricedUnits } from '../lines/price'
import { usualReason } from '../lines/rules'
import { waitingKey } from '../trade/waitingGoods'
import { lineOf } from './entry'
import { getGoodsSetup } from './goodsSetup'
import { spokenLine } from './spoken'
import { useEntries } from './useEntries'
import { useGoodsSearch } from './useGoodsSearch'
import { usePartyAndWarehouse } from './usePartyAndWarehouse'

/** A log is enough: confirmed lines that got no ids from the server come onto the bill with the next ones that are confirmed. */
function logMissingIds(failure: unknown) {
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
  /** With `isEdit`, the lines chosen so far: the page that edits the bill gets them at the end. */
  const added = ref<Line[]>([])
  let typed: Draft<{ id: string }> | undefined
  const setup = shallowRef(getGoodsSetup(choosing.settings.key, choosing.settings.fixed))

  const bill = () => draft.value!.bill
  const lines = computed(() => isEdit.value ? added.value : draft.value?.bill.billDetail ?? [])
  const layout = computed(() => ({ multiUnit: setup.value.multiUnit, gift: setup.value.gift && Boolean(rules.types.gift) }))

  let isPreset = false
  const partyId = () => trade.party.of(bill()).id
  const { party, warehouse, place, state, prepare, changeWarehouse, followWarehouse } = usePartyAndWarehouse(trade, choosing, {
    bill: () => draft.value?.bill,
    // With this mark, the page was ready for the bill's party before the browser loaded it anew. Another tab may have noted its own choice since.
    isSettled: () => isEdit.value || isPreset || pageMark() === partyId(),
    change,
    placeTyped,
    moved,
    ready() {
      if (!isClosed())
        markPage(partyId())
      arrange()
    },
    giveUp,
    isClosed,
    attempt,
  })

  const fixed = computed(() => ({ ...draft.value && choosing.fixed?.(bill(), isEdit.value), ...place.value }))
  const goods = useGoodsSearch(choosing.search, () => fixed.value)

  const entries = useEntries({
    layout: () => layout.value,
    unitsFor: offered => pricedUnits(offered, party.value ?? {}, rules),
    lineOf: (entry, unit) => lineOf(entry, unit, bill(), rules),
    put,
  })
  onUnload(entries.stop)

  const chosenGoods = computed(() => new Set([...lines.value, ...entries.leaving.map(entry => entry.goods)].map(({ goodsId }) => goodsId)))

  /** Adds lines. One whose id is there already replaces the earlier line. */
  function put(fresh: Line[]) {
    const places = new Map(toRaw(lines.value).map(({ id }, index) => [id, index]))
    for (const line of fresh) {
      line.returnReason ||= usualReason(line, rules)
      const known = places.get(line.id)
      if (known === undefined)
        lines.value.push(line)
      else
        lines.value[known] = line
    }
    const kept = isEdit.value ? typed : draft.value
    kept?.changed()
  }

  function arrange() {
    entries.arrange().catch(logMissingIds)
  }

  function placeTyped() {
    return entries.confirm()
  }

  function moved() {
    goods.narrow()
  }

  /** Changes header and lines of the bill together. Answers that come after the page was closed change nothing. */
  function change(fields?: Partial<Bill>) {
    if (isClosed())
      return
    Object.assign(bill(), fields)
    draft.value?.changed()
  }

  /**
   * Quantities typed for an import from an order are kept apart: if the user backs out of the import, those that
   * he typed before are still there. Their id includes the customer's, as each store of a chain has its own prices.
   */
  function keepTyped(draft: Draft) {
    const { id, saleBookingId } = bill()
    if (isEdit.value)
      return entries.keep(waitingKey(trade), id, added.value)
    return isPreset
      ? entries.keep(draft.beside(`${choosing.typedKey}order`), `${id} ${saleBookingId} ${trade.party.of(bill()).id}`)
      : entries.keep(draft.beside(choosing.typedKey), id)
  }

  const ownBrands = shallowRef<SelectorOption[]>([])

  onLoad((query) => {
    isEdit.value = query.isEdit === 'true'
    draft.value = useDraft(isEdit.value ? names.goods.key : names.keys.add)
    if (!draft.value)
      return
    // With another bill's or party's mark, the page was loaded anew, and another tab has begun its own bill in this one's place since.
    if (!isEdit.value && ![undefined, bill().id, partyId()].includes(pageMark())) {
      draft.value = undefined
      return giveUp('页面参数错误，未获取到单据信息')
    }
    // Until the page is ready, and gets the party's mark.
    if (!pageMark())
      markPage(bill().id)
    bill().billDetail ??= []
    const presets = isEdit.value ? undefined : choosing.presets?.(query, bill())
    isPreset = Boolean(presets)
    if (presets)
      change(presets)
    typed = keepTyped(draft.value)
    prepare()
    // The request layer shows a failure. The page can do without the brands: the server offers only their goods anyway.
    choosing.brands?.of(bill(), query).then(brands => ownBrands.value = brands, failure => console.warn('brands', failure))
  })

  onShow(() => {
    followWarehouse()
    const fresh = getGoodsSetup(choosing.settings.key, choosing.settings.fixed)
    if (isEqual(fresh, setup.value))
      return
    const before = layout.value
    setup.value = fresh
    if (state.value === 'ready' && !isEqual(before, layout.value))
      arrange()
  })

  onPullDownRefresh(() => {
    goods.reload()
  })
  onReachBottom(() => {
    goods.next()
  })

  function confirm() {
    entries.confirm().catch(logMissingIds)
    goods.forgetKeywords()
  }

  function takeMade(made: Line[]) {
    put(made)
    goods.forgetKeywords()
  }

  /** Speaking works only once the bill has the chosen party: the lines get his prices. */
  const voice = computed(() => state.value === 'ready' ? choosing.voice : undefined)

  function takeSpoken(said: SpokenLine) {
    put([spokenLine(said, bill(), rules, choosing.voice, party.value)])
  }

  const toFilter = useHandOver(choosing.filter, goods.narrow)
  const toEditor = useHandOver(names.line, takeMade)
  const toFlavours = useHandOver(choosing.flavours, takeMade)

  function openFilter() {
    if (choosing.brands)
      storage.set(choosing.brands.key, ownBrands.value)
    toFilter(goods.filter)
  }

  function openFlavours(offered: OfferedGoods) {
    toFlavours({ ...fixed.value, queryType: 10, stockQuery: goods.filter.stockQuery, mainGoodsId: mainGoodsOf(offered), party: party.value })
  }

  /** The line editor opens with the price that the row of the goods shows. */
  function openEditor(offered: OfferedGoods) {
    const own = entries.unitsOf(offered).find(({ unitType }) => unitType === offered.unitType)
    toEditor({ ...offered, ...pick(own ?? offered, [...OWN_PRICE, 'autoUnitPrice', 'autoDiscountRate']), unitQuantity: 1 }, `isAdd=true&isEdit=${isEdit.value}`)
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
      logMissingIds(failure)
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
        typed?.close()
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
    openEditor,
    openFlavours,
    finish,
    back,
  })
}

export type ChoosingPage = ReturnType<typeof useChoosing>
