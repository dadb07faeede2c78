import type { TenantSetupInfo } from '@/common/types'

const RANGES = [
  { key: 'delaySearchGoods', least: 300, most: 1000, name: 'PC商品延迟搜索毫秒数' },
  { key: 'searchGoodsResultLength', least: 10, most: 9999, name: 'PC商品搜索返回结果条数' },
]

/** The first of the search settings that is out of its range; empty when none is. */
export function searchObjection(setup: TenantSetupInfo): string {
  const wrong = RANGES.find(({ key, least, most }) => !(Number(setup[key]) >= least && Number(setup[key]) <= most))
  return wrong ? `${wrong.name}范围为${wrong.least}-${wrong.most}` : ''
}
