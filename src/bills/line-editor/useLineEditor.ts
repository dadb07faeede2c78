import type { BillKind } from '../core/types'
import type { PricedUnit } from '../lines/price'
import type { Field } from './checks'
import type { GoodsLine } from './editing'
import type { EditedLine, Row, TypedField } from './rules'
import type { BatchQuantity, Bill, Line, Num, SaleType } from '@/api/bill'
import type { Customer } from '@/api/customer'
import type { PriceRow } from '@/api/goods'
import type { AssistQuantity } from '@/components/business/biz-assist-input/assist'
import { onUnload } from '@dcloudio/uni-app'
import { computed, proxyRefs, ref, shallowRef, toRaw } from 'vue'
import { queryGoodsCostPrice } from '@/api/bill'
import { getOne } from '@/api/customer'
import { hideLoading, loading } from '@/common/utils/index'
import { useLeavePage } from '@/composables/useLeavePage'
import { useWayOut } from '@/composables/useWayOut'
import { onLoad } from '@/platform/page-load'
import { useUserStore } from '@/store/user'
import { useDraft } from '../core/useDraft'
import { applySaleType } from '../kinds/selling/saleTypes'
import { CALC_TRIGGER, calcCost, calcLine } from '../lines/calculation'
import { getUnitListWithPrice } from '../lines/price'
import { useLineIds } from '../lines/useLineIds'
import { FIELDS, objectionTo } from './checks'
import { linesOf, nameless, rowOf } from './rows'
import * as rules from './rules'
import { useOpenedLine } from './useOpenedLine'

/** A row on the page: new lines have no id to tell them apart. */
export interface ShownRow extends Row {
  key: number
  /** Fields whose objection is shown: those that the user has left. */
  left: Set<Field>
}

/**
 * The page where the lines of one goods are edited. It hands them to the page that opened it;
 * whoever goes back changes nothing.
 */
export function useLineEditor(kind: BillKind) {
  const leavePage = useLeavePage()
  const { leave } = useWayOut()
  const ids = useLineIds()
  const user = useUserStore()
  const { goods, take, openHistory, ...opened } = useOpenedLine(kind)

  const isAdd = ref(false)
  const bill = shallowRef<Bill>()
  const customer = shallowRef<Customer>()
  const rows = ref<ShownRow[]>([])
  let made = 0

  const party = computed(() => customer.value ?? { isOffer: bill.value?.isOffer })
  const units = computed(() => goods.value ? getUnitListWithPrice(goods.value, party.value, kind.line) : [])
  const permits = computed(() => {
    if (!bill.value || !goods.value)
      return undefined
    const open = kind.editing.permits(bill.value, goods.value, party.value)
    return { ...open, price: open.price && user.user.hasModifyPricePerm !== 0, units: open.quantity && units.value.length > 1 }
  })

  function add() {
    const { warehouseId } = bill.value!
    const line = isAdd.value ? { ...goods.value!, warehouseId } : goods.value!
    const row = rowOf(line, units.value, kind, { isNew: isAdd.value, hasGift: permits.value!.gift })
    rows.value.push({ ...row, key: made++, left: new Set() })
  }

  function remove({ key }: ShownRow) {
    rows.value.splice(rows.value.findIndex(row => row.key === key), 1)
  }

  /** Does what the user waits for. False after a failure, which the request layer has shown. */
  async function masked(work: () => Promise<void>): Promise<boolean> {
    loading()
    try {
      await work()
      return true
    }
    catch (failure) {
      console.warn('goods line', failure)
      return false
    }
    finally {
      hideLoading()
    }
  }

  /** The line of an order whose price holds in every unit, once it is known whether there is one. */
  let agreed: { line?: Line } | undefined

  async function loadAgreed() {
    agreed = { line: await kind.editing.agreed(bill.value!, goods.value!) }
  }

  /** Fails in silence: the line knows where its price came from, which does for the other units. */
  async function loadParty() {
    const { customerId } = bill.value!
    if (customerId)
      customer.value = await getOne({ id: customerId }, false)
  }

  async function loadLimits() {
    const limits = await kind.editing.limits(bill.value!, goods.value!)
    goods.value = { ...goods.value!, ...limits }
  }

  onLoad((query) => {
    isAdd.value = query?.isAdd === 'true'
    bill.value = useDraft(query?.isEdit === 'true' ? kind.keys.data : kind.keys.add)?.bill
    if (!bill.value || !take())
      return
    add()
    // The line can be edited meanwhile.
    for (const load of [loadParty, loadLimits, loadAgreed])
      load().catch(failure => console.warn('goods line', failure))
  })

  // Whoever has waited in vain must not take the lines of the next one for his own.
  onUnload(() => uni.$off(kind.events.lineEdited))

  async function chooseUnit(row: Row, unit: PricedUnit) {
    if (agreed || await masked(loadAgreed))
      rules.chooseUnit(row, unit, kind, agreed?.line)
  }

  /** A subsidised sale may have to ask who pays for it. */
  async function chooseSaleType({ line }: Row, type: SaleType) {
    const { supplierId, supplierName } = goods.value!
    if (supplierId)
      Object.assign(line, { supplierId, supplierName })
    if (await masked(() => applySaleType(line, type)) && Number(line.unitQuantity))
      calcLine(line, CALC_TRIGGER.QUANTITY, kind.line)
  }

  const isCosting = ref(false)

  async function refreshCost({ line: { id, goodsId, warehouseId, unitType } }: Row) {
    if (isCosting.value)
      return
    isCosting.value = true
    try {
      const [cost] = await queryGoodsCostPrice([{ id, goodsId, warehouseId, unitType }]) ?? []
      if (!cost)
        return
      for (const { line } of rows.value) {
        line.costPrice = cost.costPrice
        calcCost(line)
        kind.line.finish(line)
      }
    }
    catch (failure) {
      console.warn('cost', failure)
    }
    finally {
      isCosting.value = false
    }
  }

  const objection = (row: Row, field: Field) => objectionTo(field, row, goods.value!, kind)

  /** The first field that keeps the lines from being taken over. */
  function firstObjection() {
    rows.value.forEach(({ left }) => FIELDS.forEach(field => left.add(field)))
    for (const row of rows.value) {
      const field = FIELDS.find(field => objection(row, field))
      if (field)
        return { row, field, text: objection(row, field) }
    }
  }

  async function nameRows() {
    const waiting = nameless(rows.value)
    const fresh = await ids.take(waiting.length)
    waiting.forEach((line, index) => line.id = fresh[index])
  }

  let isConfirming = false

  /** Hands the lines over, or tells what is wrong. */
  async function confirm() {
    if (isConfirming || !rows.value.length)
      return undefined
    const wrong = firstObjection()
    if (wrong) {
      uni.showToast({ title: wrong.text, icon: 'none' })
      return wrong
    }
    isConfirming = true
    // What was typed stays here until the server has issued ids for it.
    const isNamed = !nameless(rows.value).length || await masked(nameRows)
    isConfirming = false
    if (isNamed) {
      leave(() => {
        uni.$emit(kind.events.lineEdited, linesOf(toRaw(rows.value)))
        leavePage()
      })
    }
  }

  return proxyRefs({
    kind,
    isAdd,
    goods,
    rows,
    units,
    permits,
    ...opened,
    openHistory: () => openHistory(bill.value),
    seesCosts: computed(() => Boolean(user.user.hasCostPricePerm)),
    isCosting,
    help: computed(() => bill.value ? kind.editing.help(bill.value) : ''),
    isExact: computed(() => Boolean(bill.value && kind.editing.isExact(bill.value))),
    add,
    remove,
    objection: (row: ShownRow, field: Field) => row.left.has(field) ? objection(row, field) : '',
    typeQuantity: (row: Row, text: Num) => rules.typeQuantity(row, text, kind),
    typeGift: (row: Row, text: Num) => rules.typeGift(row, text, kind),
    typeAmount: (row: Row, field: TypedField, text: Num) => rules.typeAmount(row, field, text, kind),
    takeAssist: (row: Row, quantity: AssistQuantity) => rules.takeAssist(row, quantity, kind),
    takeBatches: (line: EditedLine, batches: BatchQuantity[], total: string) => rules.takeBatches(line, batches, total, kind),
    clearBatches: rules.clearBatches,
    note: (line: EditedLine, notes: Pick<GoodsLine, 'remarks' | 'returnReason' | 'manufactureDateRemarks'>) => Object.assign(line, notes),
    choosePrice: (row: Row, price: PriceRow) => rules.choosePrice(row, price, kind),
    chooseUnit,
    chooseGiftUnit: (row: Row, unit: PricedUnit) => rules.chooseGiftUnit(row, unit, kind),
    chooseSaleType,
    refreshCost,
    confirm,
    leave: () => leave(leavePage),
  })
}

export type LineEditor = ReturnType<typeof useLineEditor>
