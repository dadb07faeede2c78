import type { ReportColumn, StatisticType } from './columns'
import type { Figure, Figures } from '@/api/reportModel'
import type { FileRecord } from '@/common/types'
import { mapValues } from 'es-toolkit'
import { readJson } from '@/common/utils/json'
import { isPresent } from '@/common/utils/validate'
import { negationColumns, statisticCofigMap } from './columns'

export const shownAs = (columns: ReportColumn[], wanted: ReportColumn['type']) => columns.filter(({ show, type }) => show && type === wanted)

function fieldOf({ field, statisticCofig, statisticPerfix }: ReportColumn, type: StatisticType): string {
  return statisticCofig?.[type] ?? (statisticPerfix ? type + field : field)
}

/** A quantity in words gets a sign before it. */
function negated(figure: Figure): Figure {
  if (!isPresent(figure) || Number(figure) === 0)
    return figure
  return Number.isNaN(Number(figure)) ? `-${figure}` : -Number(figure)
}

export function measureOf(row: Figures, column: ReportColumn, type: StatisticType, isReturnsOnly: boolean): Figure {
  const field = fieldOf(column, type)
  return isReturnsOnly && negationColumns.includes(field) ? negated(row[field]) : row[field]
}

/** Where only returns are counted, the totals get a minus, as the rows do. */
export function asReturned(totals: Figures): Figures {
  return mapValues(totals, (figure, field) => negationColumns.includes(field) && Number(figure) > 0 ? negated(figure) : figure)
}

/** The thumbnail of the main picture, or of the first. */
export function thumbnailOf(iconPath: Figure): string {
  const files = readJson<FileRecord[]>(String(iconPath ?? ''))
  return (Array.isArray(files) && (files.find(file => Number(file?.isDefault) === 1) ?? files[0])?.thUrl) || ''
}

/** The two groups of the popup over the totals. */
export function totalGroups(totals: Figures, type: StatisticType): { label: string, text: string }[][] {
  const figure = (stem: string) => totals[type === 'detail' ? stem[0].toLowerCase() + stem.slice(1) : type + stem] ?? ''
  const rate = (stem: string) => isPresent(figure(stem)) ? `${figure(stem)}%` : ''
  return [
    [
      { label: '毛利', text: `${figure('GrossProfitAmount')}` },
      { label: '毛利率', text: rate('GrossProfitRate') },
      { label: '补贴金额', text: `${figure('SubsidyAmount')}` },
      { label: '补贴后毛利/毛利率', text: `${figure('SubsidyGrossProfitAmount')}/${rate('SubsidyGrossProfitRate')}` },
    ],
    [
      { label: '数量（小）', text: `${totals[statisticCofigMap.SmallQuantity[type]] ?? ''}` },
      { label: '成本金额', text: `${figure(type === 'detail' ? 'UnitCostAmount' : 'CostAmount')}` },
    ],
  ]
}
