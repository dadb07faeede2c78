import type { BillKind } from '../core/types'
import type { GoodsLine } from './editing'
import type { Row } from './rules'
import type { Num } from '@/api/bill'
import { figure } from '../lines/calculation'

/** Of a discount, in percent. */
export const HIGHEST_RATE = 1000

/** In the order in which they stand on the page. */
export const FIELDS = [
  'unitQuantity',
  'originalPrice',
  'discountRate',
  'originalAmount',
  'unitAmount',
  'manufactureDate',
  'giftDate',
  'returnReason',
] as const

export type Field = typeof FIELDS[number]

const isMissing = (value?: Num) => value === undefined || value === null || value === '' || Number.isNaN(Number(value))

/** Goods that come back go to the batches that they are from. */
const lacksBatch = (line?: GoodsLine) => Boolean(line?.isEnableExpiration && figure(line.unitQuantity) < 0 && !line.manufactureDate)

/** What is wrong with a field of a line, as the user reads it; nothing when it is right. */
export function objectionTo(field: Field, { line, gift }: Row, goods: GoodsLine, { needsReason, editing }: Pick<BillKind, 'needsReason' | 'editing'>): string {
  switch (field) {
    case 'unitQuantity':
      if (isMissing(line.unitQuantity))
        return '请输入数量'
      return figure(line.unitQuantity) ? editing.objection(line, goods) : '数量不能为0'
    case 'originalPrice':
      return isMissing(line.originalPrice) ? '请输入单价' : ''
    case 'discountRate':
      if (isMissing(line.discountRate))
        return '请输入折扣'
      return figure(line.discountRate) > HIGHEST_RATE ? '折扣率不能大于1000' : ''
    case 'originalAmount':
      return isMissing(line.originalAmount) ? '请输入金额' : ''
    case 'unitAmount':
      return isMissing(line.unitAmount) ? '请输入开单金额' : ''
    case 'manufactureDate':
      return lacksBatch(line) ? '请录入批次' : ''
    case 'giftDate':
      return lacksBatch(gift) ? '请录入批次' : ''
    case 'returnReason':
      return needsReason(line) && !line.returnReason ? '请选择退货原因' : ''
  }
}
