import type { PricedParty, PricedUnit } from '../lines/price'
import type { LineType } from '../lines/rules'
import type { Trade } from '../trade/types'
import type { LineEditing } from './editing'
import type { EditedLine, Row, TypedField } from './rules'
import type { Shown } from './useLineRows'
import type { BatchQuantity, Bill, Line, Num } from '@/api/bill'
import type { PriceRow } from '@/api/goods'
import type { AssistQuantity } from '@/components/business/biz-assist-input/assist'
import { pick } from 'es-toolkit'
import { computed, proxyRefs, ref, shallowRef, toRaw } from 'vue'
import { contentOf } from '@/common/utils/content'
import { quietly } from '@/common/utils/request'
import { useHandedOver } from '@/composables/useHandOver'
import { useLeavePage } from '@/composables/useLeavePage'
import { useMask } from '@/composables/useMask'
import { useWayOut } from '@/composables/useWayOut'
import { onLoad } from '@/platform/page-load'
import { useUserStore } from '@/store/user'
import { useDraft } from '../core/useDraft'
import { CALC_TRIGGER, calcCost, calcLine, figure, readBack } from '../lines/calculation'
import { getUnitListWithPrice } from '../lines/price'
import { applyType } from '../lines/rules'
import { fieldsOf, objectionTo } from './checks'
import { linesOf, nameless, rowOf } from './rows'
import * as edits from './rules'
import { useLineRows } from './useLineRows'
import { useOpenedLine } from './useOpenedLine'

export type ShownRow = Shown<Row>

/**
 * The page where the lines of one goods are edited. It hands them to the page that opened it;
 * whoever goes back changes nothing.
 */
export function useLineEditor(trade: Trade, editing: LineEditing) {
  const { names, lines: rules } = trade
  const leavePage = useLeavePage()
  const { leave, back } = useWayOut()
  const { attempt } = useMask()
  const { answer } = useHandedOver(names.line)
  const user = useUserStore()
  const { goods, take, openHistory, ...page } = useOpenedLine(trade, editing.settings)

  const isAdd = ref(false)
  const bill = shallowRef<Bill>()
  const record = shallowRef<PricedParty>()

  const { rows, add: addRow, confirm, ...listed } = useLineRows<Row>({
    fields: fieldsOf(editing),
    objectionTo: (field, row) => objectionTo(field, row, goods.value!, rules, editing),
    nameless,
  })

  const party = computed(() => record.value ?? { isOffer: bill.value?.isOffer })
  const units = computed(() => goods.value ? getUnitListWithPrice(goods.value, party.value, rules) : [])

  function permitsOf(line: Line) {
    const open = editing.permits(bill.value!, goods.value!, party.value, line)
    return { ...open, price: open.price && user.mayChangePrices, units: open.quantity && units.value.length > 1 }
  }

  const permits = computed(() => bill.value && goods.value && permitsOf(goods.value))

  /** The most that can be typed, in the unit that the line has now. */
  function mostOf({ unitConvert }: Line): number | undefined {
    const most = editing.most?.(goods.value!)
    return most === undefined ? undefined : readBack(most, figure(unitConvert, 1))
  }

  function add() {
    const { warehouseId } = bill.value!
    const line = isAdd.value ? { ...goods.value!, ...rules.fresh?.(bill.value!), warehouseId } : goods.value!
    addRow(rowOf(line, units.value, rules, { isNew: isAdd.value, hasGift: permits.value!.gift }))
  }

  /** The result of `editing.agreed`; undefined until it is there. */
  let agreed: { line?: Line } | undefined

  async function loadAgreed() {
    agreed = { line: await editing.agreed?.(bill.value!, goods.value!) }
    return agreed
  }

  /** Fails in silence: without the party, the other units are priced from the same price list as the line. */
  async function loadParty() {
    const { id } = trade.party.of(bill.value!)
    if (id)
      record.value = await quietly(() => trade.party.load(id))
  }

  async function loadLimits() {
    const limits = await editing.limit?.(bill.value!, goods.value!)
    goods.value = { ...goods.value!, ...limits }
  }

  /** The lines as they were opened, and the content that their rows had then. If the user changes nothing, the opened lines are handed back. */
  let opened: { lines: Line[], content: string } | undefined

  onLoad((query) => {
    isAdd.value = query.isAdd === 'true'
    bill.value = useDraft(query.isEdit === 'true' ? names.keys.data : names.keys.add)?.bill
    if (!bill.value || !take())
      return
    add()
    if (!isAdd.value) {
      const { gift, ...line } = goods.value!
      const shown = linesOf(toRaw(rows.value))
      // A return reason that the page has filled in goes back, too, as if the user had chosen it.
      const lines = linesOf([{ line, gift }]).map((line, place) => ({ ...line, returnReason: shown[place].returnReason }))
      opened = { lines, content: contentOf(shown) }
    }
    // The line can be edited meanwhile.
    for (const load of [loadParty, loadLimits, loadAgreed])
      load().catch(failure => console.warn('goods line', failure))
  })

  /** The price that the user has set on this page. It holds in the unit that he set it for; for another unit, the price list comes first. */
  function typedPrice({ line, lastPriced }: Row, { unitType }: PricedUnit): Partial<Line> | undefined {
    if (!lastPriced || !permitsOf(line).price)
      return undefined
    const now = getUnitListWithPrice(lastPriced, party.value, rules, goods.value!.priceSource)
    const typed = lastPriced.unitType === unitType ? lastPriced : now.find(unit => unit.unitType === unitType)!
    return pick(typed, ['originalPrice', 'discountRate', 'unitPrice', 'priceSource', 'deal'])
  }

  async function chooseUnit(row: Row, unit: PricedUnit) {
    const known = agreed ?? await attempt(loadAgreed)
    if (known)
      edits.chooseUnit(row, unit, rules, known.line, typedPrice(row, unit))
  }

  async function chooseType(row: Row, { fields, ...type }: LineType) {
    const { line } = row
    const { of, belongings } = rules.types
    row.belongings = { ...row.belongings, [of(line).code]: pick(line, belongings) }
    // Puts back the supplier who pays the subsidy: an earlier change to a type without one may have removed him.
    const { supplierId, supplierName } = goods.value!
    if (supplierId)
      Object.assign(line, { supplierId, supplierName })
    await attempt(async () => {
      await applyType(line, { ...type, fields: { ...fields, ...row.belongings?.[type.code] } }, rules)
      if (figure(line.unitQuantity))
        calcLine(line, CALC_TRIGGER.QUANTITY, rules)
    })
  }

  const isCosting = ref(false)

  async function refreshCost({ line: { id, goodsId, warehouseId, unitType } }: Row) {
    if (isCosting.value)
      return
    isCosting.value = true
    try {
      const [cost] = await trade.api.queryGoodsCostPrice([{ id: id || goods.value!.id, goodsId, warehouseId, unitType }]) ?? []
      if (!cost)
        return
      for (const { line } of rows.value) {
        line.costPrice = cost.costPrice
        calcCost(line)
        rules.finish(line)
      }
    }
    catch (failure) {
      console.warn('cost', failure)
    }
    finally {
      isCosting.value = false
    }
  }

  function handBack(done: Row[]) {
    const lines = linesOf(toRaw(done))
    leave(() => {
      answer(opened?.content === contentOf(lines) ? opened.lines : lines)
      leavePage()
    })
  }

  return proxyRefs({
    trade,
    bill,
    isAdd,
    goods,
    rows,
    units,
    permits,
    permitsOf,
    mostOf,
    ...page,
    ...listed,
    openHistory: () => openHistory(bill.value),
    isCosting,
    help: computed(() => (bill.value && editing.help?.(bill.value)) ?? ''),
    isExact: computed(() => Boolean(bill.value && editing.isExact?.(bill.value))),
    add,
    typeQuantity: (row: Row, text: Num) => edits.typeQuantity(row, text, rules),
    typeGift: (row: Row, text: Num) => edits.typeGift(row, text, rules),
    typeAmount: (row: Row, field: TypedField, text: Num) => edits.typeAmount(row, field, text, rules),
    takeAssist: (row: Row, quantity: AssistQuantity) => edits.takeAssist(row, quantity, rules),
    takeBatches: (line: EditedLine, batches: BatchQuantity[], total: string) =>
      edits.takeBatches(line, batches, total, rules, editing.roundsBatchesUp),
    clearBatches: edits.clearBatches,
    /** For fields on which no amount depends. */
    note: (line: EditedLine, notes: Partial<Line>) => Object.assign(line, notes),
    choosePrice: (row: Row, price: PriceRow) => edits.choosePrice(row, price, rules),
    chooseUnit,
    chooseGiftUnit: (row: Row, unit: PricedUnit) => edits.chooseGiftUnit(row, unit, rules),
    chooseType,
    refreshCost,
    confirm: () => confirm(handBack),
    back,
  })
}

export type LineEditor = ReturnType<typeof useLineEditor>
