import type { LineMarks, LineRules, ReasonRule } from '../../lines/rules'
import type { Line } from '@/api/bill'
import { getBusiSetup } from '@/common/utils/auth'
import { figure } from '../../lines/calculation'
import { forEditor } from '../../lines/links'
import { SALE_LINE, SALE_SPECIAL_TYPE } from './saleLine'
import { isReturned, saleTypes } from './saleTypes'

const SOLD = { text: '销', color: '#1A8BFF' }
export const RETURNED = { text: '退', color: '#FF4D4F' }

const TYPE_COLORS: Record<string, string> = { 2: '#FAAD14', 3: '#1A8BFF', 4: '#1ABEC4', 6: '#FF4D4F' }

const isNegative = ({ unitQuantity }: Line) => figure(unitQuantity) < 0

/** `source`: the text of the mark on a line that was taken from another bill. */
export function soldMarks(line: Line, source: string): LineMarks {
  const { saleSpecialCode = '', saleSpecialName = '' } = line
  return {
    badges: [
      ...line.isReturn ? [{ text: '拒', color: '#FAAD14' }] : [],
      ...isNegative(line) ? [RETURNED] : [],
      ...line.associatedFlag ? [{ text: '联', color: '#1ABEC4' }] : [],
    ],
    type: String(saleSpecialCode) === SALE_SPECIAL_TYPE.NORMAL
      ? undefined
      : { text: saleSpecialName, color: TYPE_COLORS[saleSpecialCode] ?? '#52C41A' },
    source: line.busiOrderGoodsId ? source : undefined,
  }
}

export const saleReason: ReasonRule = {
  dictCode: 'sale_return_reason',
  isNeeded: isReturned,
  usual: ({ isLimitEdit, isReturn }) => isLimitEdit && isReturn ? '拒收' : getBusiSetup()?.saleReturnReason ?? '',
}

/** The lines of a sale bill, on which goods that come back have a negative quantity. */
export const soldLines: LineRules = {
  ...SALE_LINE,
  amountOf: ({ saleAmount }) => saleAmount,
  comesIn: isNegative,
  reason: saleReason,
  types: saleTypes,
  forEditor,
  look: { count: SOLD, negativeCount: RETURNED, marks: line => soldMarks(line, '订') },
}
