import type { Line } from '@/api/bill'
import { calc } from '@/common/utils/calc'
import { convertMultiUnit, getUnitInfo } from '@/common/utils/unit'
import { figure } from './calculation'
import { sumOf } from './sum'

type Split = ReturnType<typeof convertMultiUnit>

const RANKS = [['bigUnitQuantity', '大'], ['middleUnitQuantity', '中'], ['smallUnitQuantity', '小']] as const

function countUnits(lines: Line[], sign: 1 | -1): string {
  const splits: Split[] = lines.map(line => convertMultiUnit(line.quantity, getUnitInfo(line)))
  return RANKS.map(([part, rank]) => {
    const total = sumOf(splits.map(split => split[part]))
    return total ? `${calc(total).times(sign)}${rank}` : ''
  }).join('')
}

/** How much goes out and how much comes back, in units by their rank: 3大2中5小. */
export function getGoodsAssistCount(lines: Line[] = []): { sale: string, return: string } {
  const isSale = (line: Line) => figure(line.unitQuantity) > 0
  return {
    sale: countUnits(lines.filter(isSale), 1),
    return: countUnits(lines.filter(line => !isSale(line)), -1),
  }
}

/** The total of several lines of one goods. */
export function getSameGoodsAssistCount(lines: Line[]): string {
  const total = sumOf(lines.map(({ quantity }) => quantity))
  if (!total)
    return '0'
  const info = getUnitInfo(lines[0])
  const { bigUnitQuantity, middleUnitQuantity, smallUnitQuantity } = convertMultiUnit(total, info)
  const write = (part = 0, unit = '') => part ? `${part}${unit}` : ''
  return write(bigUnitQuantity, info.bigUnit) + write(middleUnitQuantity, info.middleUnit) + write(smallUnitQuantity, info.smallUnit)
}
