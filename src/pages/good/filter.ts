import type { GoodsFilter } from '@/api/goods'
import type { Order } from '@/common/utils/request'
import type { Option } from '@/composables/records/fields'
import type { Choosable } from '@/composables/selector/params'
import type { HandOver } from '@/composables/useHandOver'
import { idsOf } from '@/common/utils/ids'
import { IN_USE, onlyChoice, STOPPED } from '@/composables/records/panels'

/** What the filter page chooses. */
interface Conditions {
  brand: Choosable[]
  /** Categories. */
  areaValue: Choosable[]
  goodStatusVal: Option[]
  goodBusiState: Option[]
  goodTags: Option[]
}

export interface ListFilter extends Conditions {
  keywords: string
  sortValue: Order[]
}

export const goodStatus = [IN_USE, STOPPED]

/** The tags by which goods can be filtered: `id` is a flag of the goods, `mark` stands on its card. */
export const tags = [
  { id: 'isNewGoods', name: '新品', mark: '新', color: '#F36B6B' },
  { id: 'isEnableExpiration', name: '批次商品', mark: '批', color: '#6D8DCD' },
  { id: 'isSeasonal', name: '季节商品', mark: '季', color: '#6DCDC3' },
  { id: 'isMultiflavor', name: '口味商品', mark: '味', color: '#DFA040' },
  { id: 'isMaterialGood', name: '物料商品', mark: '物', color: '#A16DCE' },
  { id: 'isAssociatedMaterial', name: '关联商品', mark: '联', color: '#FF7EB8' },
] as const

export const FILTER_PAGE: HandOver<ListFilter, Conditions> = {
  page: '/pages/good/screen/screen',
  key: 'CacheGoodsListQuery',
  event: 'goodsFilterBack',
  cleared: 'searchClear',
}

export const firstConditions = (): Conditions => ({ brand: [], areaValue: [], goodStatusVal: [IN_USE], goodBusiState: [], goodTags: [] })

export const firstFilter = (): ListFilter => ({ ...firstConditions(), keywords: '', sortValue: [] })

export function goodsQuestion({ keywords, brand, areaValue, goodStatusVal, goodBusiState, goodTags }: ListFilter): GoodsFilter {
  return {
    keywords,
    brandIds: idsOf(brand),
    status: onlyChoice(goodStatusVal),
    kindsIds: idsOf(areaValue),
    busiState: goodBusiState.map(({ id }) => Number(id)),
    scene: 10,
    ...Object.fromEntries(goodTags.map(({ id }) => [id, true])),
  }
}
