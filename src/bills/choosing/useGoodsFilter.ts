import type { GoodsFilter } from './useGoodsSearch'
import type { SelectorOption } from '@/components/public/pub-selector/choice'
import type { HandOver } from '@/composables/useHandOver'
import { proxyRefs, ref, toRaw } from 'vue'
import { storage } from '@/common/utils/storage'
import { useHandedOver } from '@/composables/useHandOver'
import { noFilter } from './useGoodsSearch'

/** The full filter of the page where goods are chosen. Nothing changes there before it is confirmed. */
export function useGoodsFilter(from: HandOver<GoodsFilter>, brands?: { key: string }) {
  const { given, answer } = useHandedOver(from)
  const filter = ref<GoodsFilter>({ ...noFilter(), ...given })
  const ownBrands = brands && (storage.get<SelectorOption[]>(brands.key) ?? [])
  // These brands hold for this bill alone, and other bills open the same page.
  if (brands)
    storage.remove(brands.key)

  return proxyRefs({
    filter,
    /** Undefined on stock bills, where the chosen categories don't limit the brands. */
    ownBrands,
    reset: () => filter.value = noFilter(),
    confirm: () => answer(toRaw(filter.value)),
  })
}

export type GoodsFilterPage = ReturnType<typeof useGoodsFilter>
