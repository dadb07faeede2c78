import type { StockLine } from '@/api/stockModel'
import type { StockTakingBill } from '@/api/stockTaking'
import type { InProgress } from '@/bills/kinds/stock/inProgress'
import type { OpenCode } from '@/composables/useScans'
import { groupBy, mapValues, omit } from 'es-toolkit'
import { toRaw } from 'vue'
import { convertOf, goodsIdsOf, isTyped, withLines } from '@/bills/kinds/stock/lines'
import { figure } from '@/bills/lines/calculation'
import { sumOf } from '@/bills/lines/sum'
import { newLine } from './utils'

export interface MergedBill {
  id: string
  billNo?: string
}

/** A count while it is entered. */
export interface Count extends StockTakingBill {
  /** Uncounted goods that were given a quantity, and not moved to the counted ones yet. */
  entered?: StockLine[]
  merged?: MergedBill[]
  /** Scanned codes that haven't become lines yet. */
  codes?: OpenCode[]
}

type Lists = Partial<Count>

export const isWhole = ({ isAll }: Pick<Count, 'isAll'>) => ['true', '1'].includes(String(isAll))

export function without(lines: StockLine[] | undefined, others: StockLine[]): StockLine[] {
  const taken = goodsIdsOf(others)
  return (toRaw(lines) ?? []).filter(({ goodsId }) => !taken.has(goodsId))
}

/** The lines that are flavours of these goods. They are listed by themselves, but left out and taken back together with their main goods. */
export function flavoursOf(goods: StockLine[], lines: StockLine[]): StockLine[] {
  const ids = goodsIdsOf(goods)
  return lines.filter(({ goodsId, mainGoodsId = '' }) => mainGoodsId !== goodsId && ids.has(mainGoodsId))
}

/** A thousand lines have to fit into the phone's storage, and a count has no use for sales prices. */
function slim(line: StockLine): StockLine {
  return { ...line, goodsDetail: line.goodsDetail && omit(line.goodsDetail, ['priceList']) } as StockLine
}

/** The goods that are left out now. Those that were counted after all stay in `takingNotBillDetail`, to be left out again if their lines are removed. */
export const excludedOf = ({ billDetail, takingNotBillDetail }: Count) => without(takingNotBillDetail, toRaw(billDetail) ?? [])

/** Adds counted lines, or replaces those with the same id. Quantities typed for the same goods in the uncounted list become counted lines too. */
export function withCounted({ billDetail, entered = [] }: Count, lines: StockLine[]): Lists {
  const ids = goodsIdsOf(lines)
  const typed = toRaw(entered).filter(line => ids.has(line.goodsId) && isTyped(line))
  return {
    billDetail: withLines(toRaw(billDetail), [...typed, ...lines].map(slim)),
    entered: without(entered, lines),
  }
}

/** Leaves out exactly these goods. Those that were left out before and are counted now stay in `takingNotBillDetail`: see `excludedOf`. */
export function withExcluded(count: Count, lines: StockLine[]): Lists {
  const { billDetail, takingNotBillDetail, entered } = count
  const counted = without(takingNotBillDetail, [...excludedOf(count), ...lines])
  return { billDetail: without(billDetail, lines), takingNotBillDetail: [...lines.map(slim), ...counted], entered: without(entered, lines) }
}

export function withEntered({ entered }: Count, lines: StockLine[]): Lists {
  return { entered: [...without(entered, lines), ...lines.map(slim)] }
}

/** The total of each goods in small units: a merged count has several lines of the same. */
const quantitiesOf = (lines: StockLine[]) => mapValues(groupBy(lines, ({ goodsId }) => goodsId), same => sumOf(same.map(({ quantity }) => quantity)))

/** The lines of goods that the stored count lacks, or has in another quantity. */
export function countedSince({ warehouseId, billDetail: before }: Count, count: Count): StockLine[] {
  const [stored, counted] = [before, count.billDetail].map(quantitiesOf)
  return toRaw(count.billDetail).filter(({ goodsId }) => warehouseId !== count.warehouseId || stored[goodsId] !== counted[goodsId])
}

/** The merged bills of which the count still has a line. */
export function mergedBills({ merged = [], billDetail }: Count): MergedBill[] {
  const numbers = new Set(toRaw(billDetail).map(({ billNo }) => billNo))
  return merged.filter(({ billNo }) => numbers.has(billNo))
}

const lacking = (bills: MergedBill[], others: MergedBill[]) => bills.filter(({ id }) => !others.some(other => other.id === id))

/** Merges these bills, and removes the lines of other merged ones. Bills that were merged before keep their lines as they are on the phone. */
export async function withMerged(count: Count, merged: MergedBill[], read: (ids: string[]) => Promise<Pick<StockTakingBill, 'billNo' | 'billDetail'>[]>): Promise<Lists> {
  const before = mergedBills(count)
  const added = lacking(merged, before).map(({ id }) => id)
  const bills = added.length ? await read(added) : []
  const left = new Set(lacking(before, merged).map(({ billNo }) => billNo))
  const lines = bills.flatMap(({ billNo, billDetail }) => billDetail.map(line => newLine({ ...line, billNo })))
  return { ...withCounted({ ...count, billDetail: toRaw(count.billDetail).filter(({ billNo }) => !left.has(billNo)) }, lines), merged }
}

/** What is sent. `lineIds` holds a fresh id for each counted line. */
export function saveModel(count: InProgress<Count>, lineIds: string[]): StockTakingBill {
  return {
    ...omit(count, ['entered', 'merged', 'codes', 'loadedAs']),
    ids: mergedBills(count).map(({ id }) => id),
    takingNotBillDetail: excludedOf(count),
    billDetail: count.billDetail.map((line, index) => ({
      ...line,
      id: lineIds[index],
      sortValue: index + 1,
      unitConvert: convertOf(line),
      warehouseId: count.warehouseId,
      costAmount: figure(line.unitAmount),
    })),
  }
}
