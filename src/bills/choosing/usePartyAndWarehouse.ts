import type { Named } from '../settlement/types'
import type { PartyRecord, Trade } from '../trade/types'
import type { Choosing } from './choice'
import type { Bill, OfferedGoodsFilter } from '@/api/bill'
import type { useMask } from '@/composables/useMask'
import type { useWayOut } from '@/composables/useWayOut'
import { pick, pickBy } from 'es-toolkit'
import { computed, ref, shallowRef, toRaw } from 'vue'
import { storage } from '@/common/utils/storage'
import { moveToWarehouse } from '../trade/warehouse'

const isComplete = (party?: Named): party is Named => Boolean(party?.id)

interface Options {
  bill: () => Bill | undefined
  /** Whether party and warehouse are those of the bill. Otherwise they are those that the pages before have stored. */
  isSettled: () => boolean
  /** Takes over what has changed in the bill. */
  change: (fields?: Partial<Bill>) => void
  /** Adds the quantities typed so far to the bill, before it gets another party. */
  placeTyped: () => Promise<void>
  /** Other goods are offered now. */
  moved: () => void
  /** The prices of the goods are known. */
  ready: () => void
  giveUp: ReturnType<typeof useWayOut>['giveUp']
  isClosed: ReturnType<typeof useWayOut>['isClosed']
  attempt: ReturnType<typeof useMask>['attempt']
}

/** The party and the warehouse for which the goods of a bill are chosen. If one changes, the bill's header and lines change in one step. */
export function usePartyAndWarehouse<P extends PartyRecord>(trade: Trade<P>, choosing: Pick<Choosing<P>, 'moveTo'>, options: Options) {
  const { names: { keys } } = trade
  const bill = () => options.bill()!

  const party = shallowRef<PartyRecord>()
  const warehouse = computed(() => ({ id: options.bill()?.warehouseId ?? '', name: options.bill()?.warehouseName ?? '' }))
  /** Party and warehouse, as requests for goods name them. */
  const place = shallowRef<OfferedGoodsFilter>({ warehouseId: '' })
  const state = ref<'preparing' | 'ready' | 'failed'>('preparing')

  async function moveTo(record: P, store: Named) {
    await options.placeTyped()
    const moved = await choosing.moveTo(toRaw(bill()), record, store)
    options.change(moved && { ...moved, warehouseId: store.id, warehouseName: store.name })
  }

  async function takeFrom(store: Named): Promise<void> {
    const moved = { ...toRaw(bill()) }
    const { length } = moved.billDetail
    await moveToWarehouse(moved, store, trade)
    // Meanwhile lines may have come onto the bill that had waited for their ids. They have to change warehouse, too.
    if (bill().billDetail.length > length)
      return takeFrom(store)
    options.change(pick(moved, ['warehouseId', 'warehouseName', 'billDetail']))
  }

  /** What was chosen on the pages before, unless another tab of the browser has put its own choice there since, or emptied it. */
  const noted = (key: string) => storage.isOverwritten(key) ? undefined : storage.get<Named[]>(key)?.[0]

  async function moveToNoted() {
    const [chosen, store] = options.isSettled() ? [trade.party.of(bill()), warehouse.value] : [noted(keys.party), noted(keys.warehouse) ?? warehouse.value]
    if (!isComplete(chosen) || !isComplete(store))
      return options.giveUp(`页面参数错误，未获取到${trade.party.noun}和仓库信息`)
    state.value = 'preparing'
    // Requests name the party by its id alone.
    place.value = { ...pickBy(trade.party.fields(chosen), (_, field) => field.endsWith('Id')), warehouseId: store.id }
    options.moved()
    try {
      const record = { ...chosen, ...await trade.party.load(chosen.id) }
      party.value = record
      if (trade.party.of(bill()).id !== chosen.id)
        await moveTo(record, store)
      else if (bill().warehouseId !== store.id)
        await takeFrom(store)
      state.value = 'ready'
      options.ready()
    }
    catch (failure) {
      // The request layer has shown the failure. The page offers no goods now: prices for another party would be worse.
      console.warn('goods selection', failure)
      state.value = 'failed'
    }
  }

  /** Ends when the bill has the party and the warehouse that were chosen before, or can't have them. */
  let prepared = Promise.resolve()

  function prepare() {
    prepared = moveToNoted()
    return prepared
  }

  /** The goods on offer are those of the bill's warehouse, also when another one was chosen on the last page. */
  function followWarehouse() {
    const { id } = warehouse.value
    if (state.value !== 'ready' || id === place.value.warehouseId)
      return
    place.value = { ...place.value, warehouseId: id }
    options.moved()
  }

  async function changeWarehouse(store?: Named) {
    // Otherwise the warehouse that was chosen on the pages before would replace it.
    if (state.value === 'preparing')
      await options.attempt(() => prepared)
    if (options.isClosed() || !store || store.id === bill().warehouseId)
      return
    await options.attempt(async () => {
      await takeFrom(store)
      storage.set(keys.warehouse, [store])
      followWarehouse()
    })
  }

  return { party, warehouse, place, state, prepare, changeWarehouse, followWarehouse }
}
