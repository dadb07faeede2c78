import type { LineRules } from '../lines/rules'
import type { GoodsLine, LineEditing } from './editing'
import type { Row } from './rules'
import type { Num } from '@/api/bill'
import { isPresent } from '@/common/utils/validate'
import { figure } from '../lines/calculation'
import { lacksBatches, needsReason } from '../lines/rules'

/** The highest discount rate, in percent. */
export const HIGHEST_RATE = 1000

/** In the order in which they stand on the page. */
const FIELDS = [
  'unitQuantity',
  'originalPrice',
  'discountRate',
  'originalAmount',
  'unitAmount',
  'manufactureDate',
  'giftDate',
  'returnReason',
]

const isMissing = (value?: Num) => !isPresent(value) || Number.isNaN(Number(value))

export function fieldsOf({ checks = {} }: Pick<LineEditing, 'checks'>): string[] {
  return [...new Set([...FIELDS, ...Object.keys(checks)])]
}

function usualObjection(field: string, { line, gift }: Row, rules: LineRules): string {
  switch (field) {
    case 'unitQuantity':
      if (isMissing(line.unitQuantity))
        return '请输入数量'
      return figure(line.unitQuantity) ? '' : '数量不能为0'
    case 'originalPrice':
      return isMissing(line.originalPrice) ? '请输入单价' : ''
    case 'discountRate':
      if (isMissing(line.discountRate))
        return '请输入折扣'
      return figure(line.discountRate) > HIGHEST_RATE ? '折扣率不能大于1000' : ''
    case 'originalAmount':
      return isMissing(line.originalAmount) ? '请输入金额' : ''
    case 'unitAmount':
      return isMissing(line.unitAmount) ? `请输入${rules.look.unitAmount ?? '开单金额'}` : ''
    case 'manufactureDate':
      return lacksBatches(line, rules) ? '请录入批次' : ''
    case 'giftDate':
      return gift && figure(gift.unitQuantity) && lacksBatches(gift, rules) ? '请录入批次' : ''
    case 'returnReason':
      return needsReason(line, rules) && !line.returnReason ? '请选择退货原因' : ''
    default:
      return ''
  }
}

/** What is wrong with a field of a line, as the user reads it; nothing when it is right. */
export function objectionTo(field: string, row: Row, goods: GoodsLine, rules: LineRules, { checks }: Pick<LineEditing, 'checks'>): string {
  return usualObjection(field, row, rules) || (checks?.[field]?.(row.line, goods) ?? '')
}
