import type { GoodsSettings } from '../choosing/goodsSetup'
import type { PricedParty, PricedUnit } from '../lines/price'
import type { Trade } from '../trade/types'
import type { Offer } from './offer'
import type { OfferRules } from './useOffers'
import type { Bill, Line } from '@/api/bill'
import type { SortColumn } from '@/composables/selector/list'
import type { Address } from '@/composables/useListPage'
import { onShow } from '@dcloudio/uni-app'
import { proxyRefs, ref, shallowRef, toRaw, watch } from 'vue'
import { navigateTo } from '@/common/utils/navigation'
import { quietly } from '@/common/utils/request'
import { toast } from '@/common/utils/toast'
import { useMask } from '@/composables/useMask'
import { useWayOut } from '@/composables/useWayOut'
import { onLoad } from '@/platform/page-load'
import { getGoodsSetup } from '../choosing/goodsSetup'
import { useDraft } from '../core/useDraft'
import { getUnitListWithPrice } from '../lines/price'
import { useLineIds } from '../lines/useLineIds'
import { stayingLines, withStaying } from './staying'
import { useOffers } from './useOffers'

/** How a new bill takes lines of another document. */
export interface Taking<L extends Line = Line> extends OfferRules<L> {
  /** The lines that can be taken. */
  lines: (bill: Bill, address: Address) => L[] | Promise<L[]>
  /** Said when there are none; then the page closes. */
  none?: string
  /** For a line of the bill, the id of the document's line that it was taken from. Undefined if it wasn't taken from the document. */
  sourceOf: (line: Line) => string | undefined
  /** Whether the bill begins anew, for another document or party. Of its present lines, only those that `take` gives then stay. */
  isAnew?: (bill: Bill) => boolean
  /** The units of a line with their prices, where they aren't those of the bill's party. */
  units?: (line: L, source: L) => PricedUnit[]
  /** Makes lines of the bill, and tells what else changes in it. `lines`: the ticked ones that are new or changed, with their sources' ids. */
  take: (lines: L[], bill: Bill, newIds: (count: number) => Promise<string[]>) => Partial<Bill> | Promise<Partial<Bill>>
  /** What else changes in the bill when its lines change, here or on the pages that follow. `before`: the lines as they were. */
  follows?: (bill: Bill, before: Line[]) => Partial<Bill>
  /** The query with which the page of the chosen goods opens. */
  query?: string
  settings: GoodsSettings
  sorts?: SortColumn[]
}

const SORTS: SortColumn[] = [
  { column: 'code', text: '按编号' },
  { column: 'kindName', text: '按分类' },
  { column: 'brandName', text: '按品牌' },
]

/** The page where the lines of another document are ticked. The bill changes only when they are confirmed. */
export function useTaking<L extends Line>(trade: Trade, taking: Taking<L>) {
  const draft = useDraft(trade.names.keys.add)
  if (!draft)
    return undefined
  const { bill } = draft

  const { leave, back, giveUp, isClosed, isLeft } = useWayOut()
  const { isBusy, attempt } = useMask()
  const ids = useLineIds()
  const { offers, offer, taken, ...offered } = useOffers(taking, trade.lines)

  const state = ref<'loading' | 'ready' | 'failed'>('loading')
  const setup = shallowRef(getGoodsSetup(taking.settings.key, taking.settings.fixed))
  let address: Address = {}
  let party: PricedParty | undefined

  function heldLines() {
    const held = new Map((toRaw(bill).billDetail ?? []).map(line => [taking.sourceOf(line), line]))
    return ({ id }: L) => held.get(id)
  }

  /** Loads the party, whose prices count for a line's other units. Fails in silence: the price list of the line's own price will do. */
  function meetParty() {
    const { id } = trade.party.of(bill)
    if (id && !taking.units)
      quietly(() => trade.party.load(id)).then(record => party = record, failure => console.warn('party', failure))
  }

  async function load() {
    state.value = 'loading'
    const asked = taking.lines(bill, address)
    const lines = Array.isArray(asked) ? asked : await attempt(() => asked)
    state.value = lines ? 'ready' : 'failed'
    if (!lines || isClosed())
      return
    if (!lines.length && taking.none)
      return giveUp(taking.none)
    offer(lines, heldLines())
    meetParty()
  }

  onLoad((query) => {
    address = query
    load()
  })

  let hasGoneOn = false

  onShow(() => {
    setup.value = getGoodsSetup(taking.settings.key, taking.settings.fixed)
    // On the pages that followed, the user may have deleted lines or changed quantities: show what the bill has now.
    if (hasGoneOn)
      offer(offers.value.map(({ source }) => source), heldLines())
    hasGoneOn = false
  })

  watch(() => bill.billDetail, (_, before = []) => {
    if (!hasGoneOn || !taking.follows)
      return
    Object.assign(bill, taking.follows(toRaw(bill), toRaw(before)))
    draft.changed()
  })

  async function confirm() {
    if (isBusy.value || isLeft())
      return
    const lines = taken()
    if (!lines.length)
      return toast('您还没有选择商品')
    const current = toRaw(bill)
    const isAnew = taking.isAnew?.(current)
    const staying = isAnew ? new Map<string, Line>() : stayingLines(offers.value, lines, heldLines())
    const fresh = lines.filter(({ id }) => !staying.has(id))
    const changes = fresh.length ? await attempt(async () => taking.take(fresh, current, ids.take)) : {}
    if (!changes)
      return
    const { billDetail: made = [] } = changes
    const billDetail = isAnew ? made : withStaying(current.billDetail, lines, staying, made, taking.sourceOf)
    leave(() => {
      draft?.replace({ ...current, ...changes, billDetail })
      hasGoneOn = true
      navigateTo([trade.names.pages.goodsList, taking.query].filter(Boolean).join('?'))
    })
  }

  return proxyRefs({
    ...offered,
    bill,
    state,
    setup,
    sorts: taking.sorts ?? SORTS,
    unitsOf: ({ line, source }: Offer<L>) =>
      taking.units?.(line, source) ?? getUnitListWithPrice(line, party ?? { isOffer: bill.isOffer }, trade.lines),
    load,
    confirm,
    openSetup: () => navigateTo(taking.settings.page),
    back,
  })
}

export type TakingPage<L extends Line = Line> = NonNullable<ReturnType<typeof useTaking<L>>>
