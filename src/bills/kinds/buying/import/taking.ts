import type { Taking } from '../../../taking/useTaking'
import type { BuyingTrade } from '../trade'
import type { Bill, Line, Num } from '@/api/bill'
import { omit } from 'es-toolkit'
import { figure } from '../../../lines/calculation'
import { agreedUnits } from '../../../lines/price'
import { isRebate } from '../recordTypes'

/** What is a document's own, and says nothing about a bill that is made from it. */
const OWN = ['id', 'billId', 'billCatId', 'billCatName', 'billState', 'tblActions', 'createTime', 'billDetail', 'billPayment', 'paymentDetail', 'billAssist', 'eraseOddAmount'] as const

/** Supplier, warehouse, handler and the rest. The new bill gets its number when it is saved. */
export function headerFrom(source: Bill): Partial<Bill> {
  return { ...omit(source, OWN), billNo: '' }
}

/**
 * What a document has let off belongs to all of its goods: a bill with a part of them lets nothing off,
 * unless the user has typed something else into it.
 */
export function oddAmountFrom(source: Bill, taken: Line[], typed = source.eraseOddAmount): Num {
  const quantities = new Map(taken.map(({ id, quantity }) => [id, figure(quantity)]))
  const isWhole = source.billDetail.every(({ id, quantity }) => quantities.get(id) === figure(quantity))
  return isWhole || figure(typed) !== figure(source.eraseOddAmount) ? typed ?? 0 : 0
}

/** Two bills from one document share no line. A gift follows its line, if that is taken too. */
export async function underNewIds(lines: Line[], newIds: (count: number) => Promise<string[]>): Promise<Line[]> {
  const taken = lines.filter(({ quantity }) => figure(quantity))
  const fresh = await newIds(taken.length)
  const ids = new Map(taken.map(({ id }, place) => [id, fresh[place]]))
  return taken.map((line, place) => ({ ...line, id: fresh[place], parentId: ids.get(line.parentId ?? '') ?? '' }))
}

/** How the lines of an order or of a purchase are taken: at the document's price, and with no more of a rebate than they are worth. */
export function takingFor({ names, lines: rules }: BuyingTrade) {
  return {
    settings: names.goodsSettings,
    query: 'isCallIn=true',
    units: (_: Line, source: Line) => agreedUnits(source, rules),
    counted(line: Line, source: Line) {
      if (!isRebate(line))
        return
      const isCut = Math.abs(figure(source.rebateAmount)) > Math.abs(figure(line.unitAmount))
      line.rebateAmount = isCut ? line.unitAmount : source.rebateAmount
      rules.finish(line)
    },
  } satisfies Partial<Taking>
}
