import type { GoodsItem } from '../../master/goods'
import type { UnitEntry } from '@/api/goods'

const digits = ['零', '一', '二', '三', '四', '五', '六', '七', '八', '九', '十']

function numberOf(word: string): number | undefined {
  const digit = digits.indexOf(word.replace('两', '二'))
  return digit >= 0 ? digit : Number(word) || undefined
}

/** "橙汁 三 箱": which goods are meant, in which unit and how many. */
export function understand(words: string[], goods: GoodsItem[]): { goods: GoodsItem, unit: UnitEntry, quantity: number }[] {
  const quantity = words.map(numberOf).find(Boolean) ?? 1
  return goods
    .filter(({ name }) => words.some(word => word.length > 1 && name.includes(word)))
    .map(goods => ({
      goods,
      unit: goods.unitList.find(({ unitName }) => words.includes(unitName)) ?? goods.unitList[0],
      quantity,
    }))
}
