import type { Ref } from 'vue'
import type { LinePolicy } from '../lines/policy'
import type { PricedUnit } from '../lines/price'
import type { Offer, OfferFilter } from './offer'
import type { Line, Num } from '@/api/bill'
import type { AssistQuantity } from '@/components/business/biz-assist-input/assist'
import { computed, nextTick, shallowReactive, shallowRef, toRaw } from 'vue'
import { calc } from '@/common/utils/calc'
import { toast } from '@/common/utils/toast'
import { CALC_TRIGGER, calcLine, figure } from '../lines/calculation'
import { dealBeyondPrice, dealOf } from '../lines/deal'
import { putInUnit } from '../lines/price'
import { inFilledUnit, matches, NO_QUANTITY, quantityIn, sorted } from './offer'

/** How much can be taken of the lines of a document. */
export interface OfferRules<L extends Line = Line> {
  /** In small units; nothing for a line without a limit. */
  most?: (source: L) => number | undefined
  /** Said when more is asked for. */
  tooMuch?: string
  /** In small units, how much a tick takes. When left out: `most`, or one of the line's unit if there is no limit. */
  whole?: (source: L, line: L) => number
  /** A tick that doesn't fill whole units puts the line into its small unit. No typed quantity may exceed `most`, not even by rounding. */
  fallsBackToSmall?: boolean
  /** Called each time after a line with a quantity has been calculated. */
  counted?: (line: L, source: L) => void
}

/** The lines of a document, which the user ticks, filters, and gives quantities within their limits. A key press redraws only its own row. */
export function useOffers<L extends Line>(rules: OfferRules<L>, policy: Pick<LinePolicy, 'emptyQuantity' | 'finish'>) {
  const offers = shallowRef([]) as Ref<Offer<L>[]>
  const filter = shallowRef<OfferFilter>({ keywords: '', kinds: [], brands: [], sort: [] })

  /** The sources of the ticked offers. However many there are, a tick costs the same. */
  const ticks = shallowReactive(new Set<L>())
  const shown = computed(() => sorted(offers.value.filter(({ source }) => matches(source, filter.value)), filter.value.sort))
  /** Offers whose field still shows what was typed, not yet rounded. */
  const unrounded = new WeakSet<Offer<L>>()
  const isAllTicked = computed(() => shown.value.length > 0 && shown.value.every(({ isTicked }) => isTicked))

  function offerOf(source: L, held?: Line): Offer<L> {
    return {
      source,
      line: shallowReactive({
        ...source,
        ...held ?? NO_QUANTITY,
        // A line without a deal doesn't get the document's: if the user has typed a price on the bill, that would bring the old price back.
        deal: held ? dealBeyondPrice(held) : source.deal ?? dealOf(source),
        id: source.id,
      }),
      get isTicked() {
        return ticks.has(source)
      },
      set isTicked(isOn) {
        if (isOn)
          ticks.add(source)
        else
          ticks.delete(source)
      },
    }
  }

  /** Offers the lines of a document. Those that are already on the bill are ticked, with the quantity and price that they have there. */
  function offer(sources: L[], heldOf: (source: L) => Line | undefined = () => undefined) {
    ticks.clear()
    offers.value = sources.map((source) => {
      const held = heldOf(source)
      return Object.assign(offerOf(source, held), { isTicked: Boolean(held) })
    })
  }

  function count({ line, source }: Offer<L>) {
    calcLine(line, CALC_TRIGGER.QUANTITY, policy)
    rules.counted?.(line, source)
  }

  function fill(offer: Offer<L>) {
    const { line, source } = offer
    const quantity = rules.whole?.(source, line) ?? rules.most?.(source) ?? figure(line.unitConvert, 1)
    if (rules.fallsBackToSmall)
      Object.assign(line, inFilledUnit(line, quantity))
    Object.assign(line, quantityIn(line, quantity))
    count(offer)
  }

  function refuse(offer: Offer<L>) {
    toast(rules.tooMuch ?? '')
    // The field must first show what was typed, or it wouldn't notice that the limit takes its place.
    return nextTick(() => fill(offer))
  }

  function tick(offer: Offer<L>, isOn = !offer.isTicked) {
    offer.isTicked = isOn
    if (!isOn)
      Object.assign(offer.line, NO_QUANTITY)
    else if (!figure(offer.line.unitQuantity))
      fill(offer)
  }

  /** Ticks the lines in sight, or unticks them if all are ticked. */
  function tickAll() {
    const isOn = !isAllTicked.value
    shown.value.forEach(offer => tick(offer, isOn))
  }

  const clear = () => offers.value.forEach(offer => tick(offer, false))

  /** Calculates the line from the typed quantity. The field goes on showing what was typed until `round`. */
  function recount(offer: Offer<L>) {
    const { line, source } = offer
    const typed = line.unitQuantity
    const most = rules.most?.(source)
    const limit = most === undefined ? Infinity : Number(quantityIn(line, most).unitQuantity)
    const isBeyond = rules.fallsBackToSmall && calc(figure(typed)).times(figure(line.unitConvert, 1)).toNum() > (most ?? Infinity)
    if (figure(typed) > limit || isBeyond)
      return refuse(offer)
    Object.assign(line, { unitQuantity: figure(typed), quantity: figure(typed) === limit ? most : '' })
    count(offer)
    line.unitQuantity = typed
    unrounded.add(offer)
  }

  function type(offer: Offer<L>, text: Num) {
    offer.isTicked = Boolean(figure(text))
    if (!offer.isTicked)
      return void Object.assign(offer.line, NO_QUANTITY, { unitQuantity: text })
    offer.line.unitQuantity = text
    return recount(offer)
  }

  /** Shows what the typed quantity comes to: 0.2 boxes of 12 are 3 whole bottles, or 0.25. If nothing was typed, the field stays as it is. */
  function round(offer: Offer<L>) {
    const { line } = offer
    if (!figure(line.quantity))
      Object.assign(line, NO_QUANTITY)
    else if (unrounded.delete(offer))
      Object.assign(line, quantityIn(line, figure(line.quantity)))
  }

  function takeAssist(offer: Offer<L>, entered: AssistQuantity) {
    if (!figure(entered.quantity))
      return tick(offer, false)
    offer.isTicked = true
    if (figure(entered.quantity) > (rules.most?.(offer.source) ?? Infinity))
      return refuse(offer)
    Object.assign(offer.line, quantityIn(offer.line, entered.quantity))
    count(offer)
  }

  async function chooseUnit(offer: Offer<L>, unit: PricedUnit) {
    putInUnit(offer.line, unit)
    if (figure(offer.line.unitQuantity))
      await recount(offer)
    round(offer)
  }

  /** What the filter hides stays ticked. */
  function narrow(change: Partial<OfferFilter>) {
    filter.value = { ...filter.value, ...change }
  }

  /** Copies of the ticked lines, in the order of the page. */
  function taken(): L[] {
    const ticked = offers.value.filter(({ isTicked }) => isTicked)
    ticked.forEach(round)
    return sorted(ticked, filter.value.sort).map(({ line }) => ({ ...toRaw(line) }))
  }

  return {
    offers,
    filter,
    shown,
    tickedCount: computed(() => ticks.size),
    isAllTicked,
    offer,
    tick,
    tickAll,
    clear,
    type,
    round,
    takeAssist,
    chooseUnit,
    narrow,
    taken,
  }
}
