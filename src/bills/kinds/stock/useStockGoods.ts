import type { GoodsFilter } from '../../choosing/useGoodsSearch'
import type { Settings } from './settings'
import type { StockGoodsFilter, StockLine } from '@/api/stockModel'
import type { BillCat } from '@/common/config/bills'
import type { HandOver } from '@/composables/useHandOver'
import { onPullDownRefresh } from '@dcloudio/uni-app'
import { omit } from 'es-toolkit'
import { getGoodsList } from '@/api/stockModel'
import { navigateTo } from '@/common/utils/navigation'
import { useHandOver } from '@/composables/useHandOver'
import { useWayOut } from '@/composables/useWayOut'
import { onReachBottom } from '@/platform/reach-bottom'
import { useGoodsSearch } from '../../choosing/useGoodsSearch'

export const GOODS_TAGS = ['新品', '批次商品', '季节商品', '口味商品', '物料商品', '关联商品'].map((text, index) => ({ text, value: index + 1 }))

/** What a type of stock bill decides about the goods that it is offered. */
export interface StockGoods {
  cat: BillCat
  filter: HandOver<GoodsFilter>
  settings: Pick<Settings<string>, 'page'>
  /** What the request has as `stockQuery` when goods without stock are wanted, too. */
  anyStock: false | null
  /** A search for words keeps the filters, instead of clearing them. */
  keepsFilters?: boolean
}

type Place = Pick<StockGoodsFilter, 'warehouseId' | 'inWarehouseId'>

/** The goods of a warehouse, searched and filtered. `prepared` turns a record of the server into what its row shows. */
export function useStockGoods(offer: StockGoods, place: () => Place, prepared = (record: StockLine) => record) {
  const goods = useGoodsSearch(async ({ data, page }) => {
    const filter = { ...omit(data, ['queryType', 'queryTypeName' as never]), ...place(), stockQuery: data.stockQuery || offer.anyStock }
    const answer = await getGoodsList({ data: { ...filter, billCatId: offer.cat.id, status: false, queryStrategy: 20, scene: 30 }, page })
    return { ...answer, records: (answer?.records ?? []).map(prepared) }
  }, place)

  const { back } = useWayOut()
  const toFilter = useHandOver(offer.filter, goods.narrow)

  onPullDownRefresh(async () => {
    await goods.reload()
    uni.stopPullDownRefresh()
  })
  onReachBottom(() => {
    goods.next()
  })

  return {
    goods,
    place,
    back,
    search: (keywords: string) => offer.keepsFilters ? goods.narrow({ keywords }) : goods.search(keywords),
    openFilter: () => toFilter(goods.filter),
    openSettings: () => navigateTo(offer.settings.page),
  }
}

export type StockGoodsPage = ReturnType<typeof useStockGoods>
