import type { PricedUnit } from '../lines/price'
import type { LineType } from '../lines/rules'
import type { Entry, Layout } from './entry'
import type { Line, Num, OfferedGoods } from '@/api/bill'
import type { UnitType } from '@/api/goods'
import type { Draft } from '@/store/drafts'
import { markRaw, proxyRefs, ref, shallowReactive, toRaw } from 'vue'
import { openDraft, startDraft } from '@/store/drafts'
import { useLineIds } from '../lines/useLineIds'
import { clearEntry, entriesFor, isEntered as hasQuantity, hasUnitChoice } from './entry'

interface Options {
  layout: () => Layout
  unitsFor: (goods: OfferedGoods) => PricedUnit[]
  lineOf: (entry: Entry, unit: PricedUnit) => Line
  /** Whether a field holds a quantity. Only needed where 0 is one too, as on a count. */
  isEntered?: (entry: Entry) => boolean
  /** Puts lines on the bill. One whose id is there already replaces the earlier line. */
  put: (lines: Line[]) => void
}

/** What is typed and not yet confirmed, for one bill. */
interface Typed {
  id: string
  entries: Entry[]
  /** Confirmed lines for a bill that is edited on another page, which gets them at the end. */
  lines?: Line[]
}

/**
 * The quantities typed on the page where goods are chosen. They belong to the goods and not to a
 * row: another search, a reload or the end of the app leaves them as they are.
 */
export function useEntries({ layout, unitsFor, lineOf, isEntered = hasQuantity, put }: Options) {
  const ids = useLineIds()
  const fields = new Map<string, Entry[]>()
  const units = new WeakMap<OfferedGoods, PricedUnit[]>()
  /** The fields that hold a quantity. Not reactive: pages only need `isAnyEntered`. */
  const entered = new Set<Entry>()
  const isAnyEntered = ref(false)
  /** Confirmed, and on the way to the bill until they have their ids. */
  const leaving = shallowReactive<Entry[]>([])
  let kept: Draft<Typed> | undefined
  let isStopped = false

  /** Keeps what is typed, and `lines`, on the phone from now on, and takes up what was kept there under the same `id`. */
  function keep(key: string, id: string, lines?: Line[]): Draft<Typed> {
    const before = toRaw(openDraft<Typed>(key)?.bill)
    if (before?.id === id) {
      leaving.push(...before.entries)
      lines?.push(...before.lines ?? [])
    }
    kept = startDraft<Typed>(key, {
      id,
      lines,
      // A getter: the list is made when the draft is written, not at each key press.
      get entries() {
        return [...entered, ...leaving].map(entry => ({ ...entry }))
      },
    })
    return kept
  }

  function unitsOf(goods: OfferedGoods): PricedUnit[] {
    const known = units.get(goods) ?? unitsFor(goods)
    units.set(goods, known)
    return known
  }

  function unitOf({ goods, unitType }: Entry): PricedUnit {
    const offered = unitsOf(goods)
    return offered.find(unit => unit.unitType === unitType) ?? offered[0]
  }

  /** The fields of a goods: the same ones each time that it is listed. */
  function fieldsOf(goods: OfferedGoods): Entry[] {
    const known = fields.get(goods.goodsId)
    if (known) {
      // Prices and stock as they are now.
      known.forEach(entry => entry.goods = goods)
      return known
    }
    const made = entriesFor(goods, layout()).map(entry => shallowReactive(entry))
    fields.set(goods.goodsId, made)
    return made
  }

  /** Puts what is typed into the fields of the present layout. What has no field there any more goes on the bill. */
  function arrange() {
    const typed = [...leaving.splice(0), ...entered].map(entry => ({ ...entry, goods: markRaw(entry.goods) }))
    entered.clear()
    fields.clear()
    for (const entry of typed) {
      const field = fieldsOf(entry.goods).find(field => field.isGift === entry.isGift && !isEntered(field)
        && (field.unitType === entry.unitType || hasUnitChoice(field, layout())))
      if (field)
        follow(Object.assign(field, entry))
      else
        leaving.push(entry)
    }
    return putOnBill()
  }

  function follow(entry: Entry) {
    if (isEntered(entry)) {
      entry.id ||= ids.next() ?? ''
      entered.add(entry)
    }
    else {
      entered.delete(entry)
    }
    isAnyEntered.value = entered.size > 0
    kept?.changed()
  }

  function type(entry: Entry, unitQuantity: Num) {
    Object.assign(entry, { unitQuantity, quantity: '' })
    follow(entry)
  }

  /** Shows what the typed quantity comes to: of 0.2 boxes of 24, whole bottles. */
  function round(entry: Entry) {
    const { unitQuantity, quantity } = lineOf(entry, unitOf(entry))
    if (isEntered(entry))
      Object.assign(entry, { unitQuantity, quantity })
  }

  function chooseUnit(entry: Entry, unitType: UnitType) {
    Object.assign(entry, { unitType, quantity: '' })
    follow(entry)
  }

  function chooseType(entry: Entry, lineType: LineType) {
    entry.lineType = lineType
    follow(entry)
  }

  /** Puts what was confirmed on the bill. Rejects while no ids can be had; then it waits for the next time. */
  async function putOnBill() {
    const nameless = () => leaving.filter(({ id }) => !id)
    for (let waiting = nameless(); waiting.length; waiting = nameless()) {
      const fresh = await ids.take(waiting.length)
      waiting.forEach((entry, index) => entry.id ||= fresh[index])
    }
    // The page is closed. What still waits here is in the draft, from which the next page takes it.
    if (isStopped)
      return
    if (leaving.length)
      put(leaving.splice(0).map(entry => lineOf(entry, unitOf(entry))))
    // Only now: the bill must be written first, or lines that have moved onto it could be lost.
    kept?.changed()
  }

  /** Empties the fields at once, whatever the network does. */
  function confirm(): Promise<void> {
    for (const entry of entered) {
      leaving.push({ ...entry })
      clearEntry(entry, layout())
    }
    entered.clear()
    isAnyEntered.value = false
    return putOnBill()
  }

  /** For a page that is closed: ids that come now are too late. */
  function stop() {
    isStopped = true
  }

  return proxyRefs({ isAnyEntered, leaving, layout, keep, stop, fieldsOf, unitsOf, unitOf, arrange, type, round, chooseUnit, chooseType, confirm, putOnBill })
}

export type Entries = ReturnType<typeof useEntries>
