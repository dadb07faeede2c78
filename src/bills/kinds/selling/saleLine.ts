import type { LinePolicy } from '../../lines/policy'
import type { Line } from '@/api/bill'
import { calc } from '@/common/utils/calc'
import { figure } from '../../lines/calculation'

/** Codes of the sale types that the app treats in a way of their own. */
export const SALE_SPECIAL_TYPE = {
  NORMAL: '1',
  GIFT: '2',
  PRIZE: '3',
  EXHIBITS: '4',
  SPECIAL: '5',
  SUPPLEMENT: '6',
} as const

/** Sources of a price that was agreed before the sale. */
export const AGREED_PRICES = ['订单引入', '定期陈列', '市场活动协议带入']

/** Works out what a line adds to the bill, what is earned by it, and how much its discount comes to. */
export function finishSaleLine(line: Line): void {
  line.saleAmount = line.isAmountClearing ? 0 : line.unitAmount
  const amount = figure(line.saleAmount)
  line.grossProfitAmount = calc(amount).minus(figure(line.costAmount)).plus(figure(line.subsidyAmount)).to2()
  line.grossProfitRate = amount ? `${calc(line.grossProfitAmount).div(amount).times(100).to2s()}%` : ''
  if (String(line.saleSpecialCode) === SALE_SPECIAL_TYPE.EXHIBITS)
    line.displayAmount = line.unitAmount
  line.discountAmount = calc(figure(line.originalAmount)).minus(figure(line.unitAmount)).to2()
}

/** How sale bills, returns and orders treat their lines. */
export const SALE_LINE: LinePolicy = {
  emptyQuantity: '',
  fixedSources: AGREED_PRICES,
  quotation: true,
  rowUnitPrice: true,
  finish: finishSaleLine,
}
