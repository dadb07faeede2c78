import type { LineMarks, LineRules, ReasonRule } from '../../lines/rules'
import type { Line } from '@/api/bill'
import { getBusiSetup } from '@/common/utils/auth'
import { calc } from '@/common/utils/calc'
import { figure } from '../../lines/calculation'
import { forEditor } from '../../lines/links'
import { PURCHASE_PRICE_SOURCE } from './constants'
import { boughtTypes, isFree, isRebate } from './recordTypes'

export const RETURNED = { text: '退', color: '#FF4D4F' }

const isNegative = ({ unitQuantity }: Line) => figure(unitQuantity) < 0

/** Works out what is owed for a line, by its type. The amount isn't rounded, since a rebate may have four decimals. */
function finish(line: Line): void {
  const rebate = isRebate(line) ? figure(line.rebateAmount) : 0
  line.purchaseAmount = isFree(line) ? 0 : calc(figure(line.unitAmount)).minus(rebate).toNum()
  line.discountAmount = calc(figure(line.originalAmount)).minus(figure(line.unitAmount)).to2()
}

export function amountOf(line: Line): number {
  return isFree(line) ? 0 : calc(figure(line.purchaseAmount)).to2()
}

function marks(line: Line): LineMarks {
  const { code, name } = boughtTypes.of(line)
  return {
    badges: [...isNegative(line) ? [RETURNED] : [], ...line.associatedFlag ? [{ text: '联', color: '#1ABEC4' }] : []],
    type: code ? { text: name, color: isRebate(line) ? '#A16DCE' : '#FAAD14' } : undefined,
    source: line.busiOrderGoodsId ? '订' : undefined,
  }
}

export const purchaseReason: ReasonRule = {
  dictCode: 'purchase_return_reason',
  isNeeded: isNegative,
  usual: () => getBusiSetup()?.purchaseReturnReason ?? '',
}

/** The lines of a purchase, on which goods that go back have a negative quantity. */
export const boughtLines: LineRules = {
  emptyQuantity: 0,
  fixedSources: [PURCHASE_PRICE_SOURCE.ORDER],
  quotation: true,
  rowUnitPrice: false,
  finish,
  amountOf,
  comesIn: ({ unitQuantity }) => figure(unitQuantity) > 0,
  reason: purchaseReason,
  types: boughtTypes,
  forEditor,
  look: { count: { text: '采', color: '#1A8BFF' }, negativeCount: RETURNED, marks, unitAmount: '折后金额' },
}
