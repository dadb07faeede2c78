import type { BillKind } from '../core/types'
import type { GoodsFilter } from './useOfferedGoods'
import { proxyRefs, ref, toRaw } from 'vue'
import { storage } from '@/common/utils/storage'
import { noFilter } from './useOfferedGoods'

/** The full filter of the page where goods are chosen. Nothing changes there before it is confirmed. */
export function useGoodsFilter(kind: BillKind) {
  const filter = ref<GoodsFilter>({ ...noFilter(), ...storage.get<GoodsFilter>(kind.keys.goodsFilter) })

  return proxyRefs({
    filter,
    reset: () => filter.value = noFilter(),
    confirm: () => uni.$emit(kind.events.goodsFilter, toRaw(filter.value)),
  })
}

export type GoodsFilterPage = ReturnType<typeof useGoodsFilter>
