import type { Taking } from '../../../taking/useTaking'
import type { BuyingTrade } from '../trade'
import type { Bill, Line } from '@/api/bill'
import { omit, pick } from 'es-toolkit'
import { figure } from '../../../lines/calculation'
import { agreedUnits } from '../../../lines/price'
import { rebateFor } from '../rebates'
import { isRebate } from '../recordTypes'

/** What is a document's own, and says nothing about a bill that is made from it. */
const OWN = ['id', 'billId', 'billCatId', 'billCatName', 'billState', 'tblActions', 'createTime', 'billDetail', 'billPayment', 'paymentDetail', 'billAssist', 'eraseOddAmount'] as const

/** Supplier, warehouse, handler and the rest. The new bill gets its number when it is saved, and its times on its own page. */
export function headerFrom(source: Bill): Partial<Bill> {
  return { ...omit(source, OWN), billNo: '', filledInAt: '' }
}

/** What a document has let off belongs to all of its goods: a bill with a part of them lets nothing off. */
export function oddAmountFrom(source: Bill, taken: Line[], sourceOf: Taking['sourceOf'] = ({ id }) => id): number {
  const quantities = new Map(taken.map(line => [sourceOf(line), line.quantity]))
  // Of a line with a quantity of 0 nothing can be taken: the bill is whole without it.
  const isWhole = source.billDetail.every(({ id, quantity }) => figure(quantities.get(id)) === figure(quantity))
  return isWhole ? figure(source.eraseOddAmount) : 0
}

/** The odd amount once the lines have changed from `before`. It changes with them, unless the user has typed one of his own. */
export function oddAmountNow(source: Bill, { billDetail, eraseOddAmount }: Bill, before: Line[], sourceOf: Taking['sourceOf']): Pick<Bill, 'eraseOddAmount'> {
  const isOwn = figure(eraseOddAmount) !== oddAmountFrom(source, before, sourceOf)
  return { eraseOddAmount: isOwn ? eraseOddAmount : oddAmountFrom(source, billDetail, sourceOf) }
}

/**
 * How the lines of an order or of a purchase are taken: at the document's price, and with a share of the line's
 * rebate that grows with the quantity. `open` is how many of a line can still be taken: any beyond that bring no more rebate.
 */
export function takingFor<L extends Line>({ names, lines: rules }: BuyingTrade, open: (source: L) => number) {
  return {
    whole: open,
    settings: names.goodsSettings,
    query: 'isCallIn=true',
    units: (_: L, source: L) => agreedUnits(source, rules),
    counted(line: Line, source: L) {
      if (!isRebate(line))
        return
      line.source = { ...pick(source, ['quantity', 'rebateAmount']), openQuantity: open(source) }
      line.rebateAmount = rebateFor(line, line.quantity)
      rules.finish(line)
    },
  } satisfies Partial<Taking<L>>
}
