import type { Context } from 'hono'
import type { Entry } from '../../ledger/ledger'
import type { GoodsItem } from '../../master/goods'
import type { Condition } from '../../system/reports'
import type { Session } from '../../system/session'
import type { StockReportRow } from '@/api/stockReport'
import dayjs from 'dayjs'
import { groupBy } from 'es-toolkit'
import { withPicture } from '../../bills/lineView'
import { rounded, sumOf, times } from '../../kit/amounts'
import { among } from '../../kit/records'
import { ledgerOf, readingOf } from '../../ledger/ledger'
import { costOf } from '../../ledger/stock'
import { goodsOf } from '../../master/goods'
import { unitText } from '../../master/units'
import { warehousesOf } from '../../master/warehouses'
import { report } from '../../system/reports'

/** From so many days before the end of its shelf life, a batch counts as 临期. */
const NEAR = 15

const yesOrNo = (isSo: boolean) => isSo ? '是' : '否'
const isAmong = (wanted: unknown, id: string) => !Array.isArray(wanted) || !wanted.length || among(wanted, id)

function rowOf(id: string, goods: GoodsItem, entries: Entry[]): StockReportRow {
  const { name, code, smallUnitBarcode, goodsSpecs, isEnableExpiration, unitList } = goods
  const [small, big, middle] = [0, 1, 2].map(type => unitList.find(({ unitType }) => unitType === type))
  const { balance, held, free } = readingOf(entries.filter(({ book }) => book === 'stock'))
  return {
    id,
    goodsId: goods.id,
    goodsName: name,
    goodsCode: code,
    ...{ smallUnitBarcode, goodsSpecs, isEnableExpiration },
    smallUnit: small?.unitName ?? '',
    middleUnit: middle?.unitName,
    middleUnitConvert: middle?.convertRelation,
    bigUnit: big?.unitName,
    bigUnitConvert: big?.convertRelation,
    availableStockQuantity: free,
    availableStockQuantityAssist: unitText(free, unitList),
    bookQuantity: balance,
    bookQuantityAssist: unitText(balance, unitList),
    occupyStockQuantity: held,
    prepareReceiveQuantity: readingOf(entries.filter(({ book }) => book === 'transit')).balance,
    avgCostPrice: costOf(goods),
    costAmount: times(2, costOf(goods), balance),
  }
}

type Rows = (goods: GoodsItem, entries: Entry[], c: Context<Session>) => StockReportRow[]

const byGoods: Rows = (goods, entries, c) => [{ ...rowOf(goods.id, goods, entries), iconPath: withPicture(c, goods).iconPath }]

function inEachWarehouse(rowsOf: Rows): Rows {
  return (goods, entries, c) => warehousesOf(c.var.tenant).rows.flatMap(({ id, name }) => {
    const there = entries.filter(({ of }) => of === id)
    return there.length ? rowsOf(goods, there, c).map(row => ({ ...row, id: `${id}/${row.id}`, warehouseName: name })) : []
  })
}

const byBatch: Rows = (goods, entries) => Object.entries(groupBy(entries, ({ batch = '' }) => batch))
  .sort(([a], [b]) => a.localeCompare(b))
  .map(([manufactureDate, entries]) => {
    const daysLeft = manufactureDate ? (goods.shelfLifeDays ?? Infinity) - dayjs().diff(manufactureDate, 'day') : Infinity
    return { ...rowOf(manufactureDate, goods, entries), manufactureDate, isAdventGoods: yesOrNo(daysLeft <= NEAR), isExpiration: yesOrNo(daysLeft < 0) }
  })
  .filter(({ manufactureDate, bookQuantity, availableStockQuantity }) => manufactureDate || bookQuantity || availableStockQuantity)

function totals(rows: StockReportRow[]) {
  const sums = (quantity: keyof StockReportRow & `${string}Quantity`, amount: string) => ({
    [quantity]: rounded(sumOf(rows, row => row[quantity]), 3),
    [amount]: rounded(sumOf(rows, row => times(2, row[quantity], row.avgCostPrice))),
  })
  return {
    ...sums('availableStockQuantity', 'availableStockAmount'),
    ...sums('bookQuantity', 'bookQuantityAmount'),
    ...sums('prepareReceiveQuantity', 'prepareReceiveAmount'),
    ...sums('occupyStockQuantity', 'occupyStockAmount'),
  }
}

function stockReport(rowsOf: Rows) {
  return report<StockReportRow>({
    rows: ({ tenant }, { keywords, goodsKindsIds, isStop, goodsIds, warehouseIds, availableStockStates }: Condition, c) => {
      const ledger = ledgerOf(tenant)
      const entries = [...ledger.entries('stock'), ...ledger.entries('transit')].filter(({ of }) => isAmong(warehouseIds, of))
      const byItem = groupBy(entries, ({ item = '' }) => item)
      return goodsOf(tenant)
        .filter({ keywords, goodsKindsIds, status: isStop })
        .filter(({ id }) => isAmong(goodsIds, id))
        .flatMap(goods => rowsOf(goods, byItem[goods.id] ?? [], c))
        .filter(({ availableStockQuantity }) => !availableStockStates || availableStockQuantity !== 0)
    },
    sorts: { availableStockQuantity: ({ availableStockQuantity }) => availableStockQuantity },
    totals,
  })
}

export const stockReports = {
  'report.stg.stock.10': stockReport(byGoods),
  'report.stg.stock.20': stockReport(inEachWarehouse(byGoods)),
  'report.stg.stock.manufacture.date.20': stockReport(inEachWarehouse(byBatch)),
}
