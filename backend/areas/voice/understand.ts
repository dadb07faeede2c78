import type { GoodsItem } from '../../master/goods'

const DIGITS = '零一二三四五六七八九'
const TENS: Record<string, number> = { 十: 10, 百: 100, 千: 1000 }

/** "12", "1.5", "两", "十二", "一百零五". */
function numberOf(word: string): number | undefined {
  if (!/^[零一二两三四五六七八九十百千]+$/.test(word))
    return Number(word) || undefined
  let total = 0
  let digit = 0
  for (const sign of word.replaceAll('两', '二')) {
    total += sign in TENS ? (digit || 1) * TENS[sign] : 0
    digit = Math.max(DIGITS.indexOf(sign), 0)
  }
  return total + digit || undefined
}

/** "赠送 橙汁 三 箱": which goods are meant, in which unit, how many, and whether as a gift or a return. */
export function understand(words: string[], offered: GoodsItem[]) {
  const quantity = words.map(numberOf).find(Boolean)
  const unitOf = ({ unitList }: GoodsItem) => unitList.find(({ unitName }) => words.includes(unitName))
  const isUnit = (word: string) => offered.some(({ unitList }) => unitList.some(({ unitName }) => unitName === word))
  const names = words.filter(word => word.length > 1 && !numberOf(word) && !isUnit(word))

  return {
    voiceToken: { matchedQuantity: quantity !== undefined, matchedUnitType: words.some(isUnit) },
    unitQuantity: (quantity ?? 1) * (words.includes('退货') ? -1 : 1),
    isGift: words.includes('赠送'),
    meant: offered.filter(({ name }) => names.some(word => name.includes(word))).map(goods => ({ goods, unit: unitOf(goods) })),
  }
}
