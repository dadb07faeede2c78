import type { BillKind } from '../core/types'
import type { GoodsFilter } from './useOfferedGoods'
import type { Bill, Line, OfferedGoods } from '@/api/bill'
import type { Customer } from '@/api/customer'
import type { Draft } from '@/store/drafts'
import { onPullDownRefresh, onReachBottom, onShow, onUnload } from '@dcloudio/uni-app'
import { isEqual, pick } from 'es-toolkit'
import { computed, proxyRefs, ref, shallowRef, toRaw } from 'vue'
import { getOne } from '@/api/customer'
import { hideLoading, loading } from '@/common/utils/index'
import { canOpen, navigateTo } from '@/common/utils/navigation'
import { showModal } from '@/common/utils/plugin'
import { storage } from '@/common/utils/storage'
import { useLeavePage } from '@/composables/useLeavePage'
import { usePageResult } from '@/composables/usePageResult'
import { useWayOut } from '@/composables/useWayOut'
import { onLoad } from '@/platform/page-load'
import { useDraft } from '../core/useDraft'
import { headerOf } from '../kinds/selling/customers'
import { repriceLines } from '../trade/reprice'
import { moveToWarehouse } from '../trade/warehouse'
import { createEntries } from './entries'
import { getGoodsSetup } from './goodsSetup'
import { kindBrandIds, useOfferedGoods } from './useOfferedGoods'

type Named = Pick<Customer, 'id' | 'name'>

const isComplete = (party?: Named): party is Named => Boolean(party?.id)

/**
 * The page where the goods of a bill are chosen and their quantities typed. It works on the new
 * bill; opened with `isEdit` it hands what was chosen to the page that edits a saved one.
 */
export function useGoodsSelect(kind: BillKind) {
  const leavePage = useLeavePage()
  const { leave } = useWayOut()
  const { expect } = usePageResult()

  const isEdit = ref(false)
  const draft = shallowRef<Draft>()
  /** For a saved bill, what was chosen since the page was opened. */
  const added = ref<Line[]>([])
  const customer = shallowRef<Customer>()
  const setup = shallowRef(getGoodsSetup(kind))
  const state = ref<'preparing' | 'ready' | 'failed'>('preparing')

  const place = shallowRef<Pick<Bill, 'customerId' | 'warehouseId'>>({})
  const goods = useOfferedGoods(kind, place)

  const bill = () => draft.value!.bill
  const lines = computed(() => isEdit.value ? added.value : draft.value?.bill.billDetail ?? [])
  const allows = computed(() => kind.choice.allows(bill()))
  const layout = computed(() => ({ multiUnit: setup.value.multiUnit, gift: setup.value.gift && kind.choice.hasGifts }))

  const entries = createEntries({ kind, bill, party: () => customer.value ?? {}, layout: () => layout.value, put })

  let isLeft = false
  onUnload(() => {
    isLeft = true
    entries.stop()
  })

  const warehouse = computed(() => ({ id: draft.value?.bill.warehouseId ?? '', name: draft.value?.bill.warehouseName ?? '' }))

  const chosenGoods = computed(() => new Set([...lines.value, ...entries.leaving.map(entry => entry.goods)].map(({ goodsId }) => goodsId)))
  const canFinish = computed(() => state.value === 'ready' && (chosenGoods.value.size > 0 || entries.isAnyEntered.value))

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
  async function change(prepared: Promise<Partial<Bill>>) {
    const fields = await prepared
    if (isLeft)
      return
    Object.assign(bill(), fields)
    draft.value?.changed()
  }

  async function soldTo(party: Customer, warehouse: Named): Promise<Partial<Bill>> {
    // What was typed for the customer before is priced anew with the rest.
    await entries.confirm()
    const destination = { billId: bill().id, partyId: party.id, warehouseId: warehouse.id }
    const billDetail = party.isOnlyOfferGoods ? [] : await repriceLines(toRaw(bill()).billDetail, destination, kind)
    return { ...headerOf(party), warehouseId: warehouse.id, warehouseName: warehouse.name, billDetail }
  }

  async function takenFrom(warehouse: Named): Promise<Partial<Bill>> {
    const moved = { ...toRaw(bill()) }
    await moveToWarehouse(moved, warehouse)
    return pick(moved, ['warehouseId', 'warehouseName', 'billDetail'])
  }

  /** Who gets the goods, and from where: as chosen on the pages before, or as the saved bill says. */
  function chosenParties(): (Named | undefined)[] {
    if (!isEdit.value)
      return [kind.keys.party, kind.keys.warehouse].map(key => storage.get<Named[]>(key)?.[0])
    const { customerId = '', customerName = '', warehouseId = '', warehouseName = '' } = bill()
    return [{ id: customerId, name: customerName }, { id: warehouseId, name: warehouseName }]
  }

  async function prepare() {
    const [party, warehouse] = chosenParties()
    if (!isComplete(party) || !isComplete(warehouse)) {
      return showModal({
        title: '提示',
        content: '页面参数错误，未获取到客户和仓库信息',
        showCancel: false,
        maskClick: false,
        success: () => leavePage(),
      })
    }
    state.value = 'preparing'
    place.value = { customerId: party.id, warehouseId: warehouse.id }
    goods.narrow()
    try {
      customer.value = { ...party, ...await getOne({ id: party.id }) }
      if (bill().customerId !== party.id)
        await change(soldTo(customer.value, warehouse))
      else if (bill().warehouseId !== warehouse.id)
        await change(takenFrom(warehouse))
      state.value = 'ready'
      entries.arrange().catch(waitForIds)
    }
    catch (failure) {
      // Shown by the request layer. Prices of another customer would be worse than none.
      console.warn('goods selection', failure)
      state.value = 'failed'
    }
  }

  onLoad((query) => {
    isEdit.value = query?.isEdit === 'true'
    draft.value = useDraft(isEdit.value ? kind.keys.data : kind.keys.add)
    if (!draft.value)
      return
    bill().billDetail ??= []
    if (!isEdit.value)
      entries.keep()
    prepare()
  })

  onShow(() => {
    const fresh = getGoodsSetup(kind)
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

  /** The lines stay on their way until the next time that something is confirmed. */
  function waitForIds(failure: unknown) {
    console.warn('line ids', failure)
  }

  function confirm() {
    entries.confirm().catch(waitForIds)
    goods.forgetKeywords()
  }

  async function changeWarehouse(warehouse?: Named) {
    if (!warehouse || warehouse.id === bill().warehouseId)
      return
    loading()
    try {
      await change(takenFrom(warehouse))
      place.value = { ...place.value, warehouseId: warehouse.id }
      storage.set(kind.keys.warehouse, [warehouse])
      goods.narrow()
    }
    catch (failure) {
      console.warn('warehouse', failure)
    }
    finally {
      hideLoading()
    }
  }

  function openFilter() {
    storage.set(kind.keys.goodsFilter, goods.filter.value)
    expect<GoodsFilter>(kind.events.goodsFilter, goods.narrow)
    navigateTo(kind.pages.goodsFilter)
  }

  /** Opens a page that makes lines of a goods. */
  function openFor(page: string, key: string, data: object, event: string) {
    storage.set(key, data)
    expect<Line[]>(event, (made) => {
      put(made)
      goods.forgetKeywords()
    })
    navigateTo(page)
  }

  function openEditor(offered: OfferedGoods) {
    const { pages, keys, events } = kind
    if (canOpen(pages.lineEditor))
      openFor(`${pages.lineEditor}?isAdd=true&isEdit=${isEdit.value}`, keys.line, { ...offered, unitQuantity: 1 }, events.lineEdited)
  }

  function openFlavours({ mainGoodsId, goodsId }: OfferedGoods) {
    const { pages, keys, events } = kind
    const { stockQuery } = goods.filter.value
    const query = { ...place.value, queryType: 10, stockQuery, mainGoodsId: mainGoodsId || goodsId, party: customer.value }
    openFor(pages.flavours, keys.flavours, query, events.flavoursAdded)
  }

  /** Puts what is typed on the bill. False while the server has issued no ids for it. */
  async function placeEntered(): Promise<boolean> {
    const placed = entries.confirm()
    if (!entries.leaving.length)
      return true
    loading()
    try {
      await placed
      return true
    }
    catch (failure) {
      waitForIds(failure)
      return false
    }
    finally {
      hideLoading()
    }
  }

  async function finish() {
    if (state.value !== 'ready' || !await placeEntered())
      return
    if (!lines.value.length) {
      uni.showToast({ title: '您还没有选择商品', icon: 'none' })
      return
    }
    leave(() => {
      if (isEdit.value) {
        uni.$emit(kind.events.goodsAdded, toRaw(added.value))
        leavePage()
      }
      else {
        draft.value?.flush()
        navigateTo(kind.pages.goodsList)
      }
    })
  }

  return proxyRefs({
    kind,
    draft,
    isEdit,
    state,
    setup,
    layout,
    allows,
    warehouse,
    kindBrandIds: computed(() => kindBrandIds(goods.filter.value)),
    goods: proxyRefs(goods),
    entries: proxyRefs(entries),
    chosenGoods,
    canFinish,
    prepare,
    confirm,
    changeWarehouse,
    openFilter,
    openSetup: () => navigateTo(kind.pages.goodsSelectSetup),
    openEditor,
    openFlavours,
    finish,
    leave: () => leave(leavePage),
  })
}

export type GoodsSelect = ReturnType<typeof useGoodsSelect>
