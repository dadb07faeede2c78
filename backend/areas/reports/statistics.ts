import type { Context } from 'hono'
import type { Condition, Report } from '../../system/reports'
import type { Session } from '../../system/session'
import type { Sale } from './sales'
import type { CategoryTree } from '@/api/category'
import type { Figures } from '@/api/reportModel'
import { withPicture } from '../../bills/lineView'
import { knownBill } from '../../bills/store'
import { rounded, sumOf } from '../../kit/amounts'
import { kindsOf } from '../../master/kinds'
import { conversionText, unitText } from '../../master/units'
import { dictText } from '../../system/dictionaries'
import { report } from '../../system/reports'
import { groupsOf, money, NOBODY, percent, ratio, worthOf } from './figures'
import { billCount, costOfSales, onlyOwn, profitOf, salesOf } from './sales'

type Row = Figures & { id: string }

/** What a row is about. Lines that say the same here make one row. */
type Subject = (sale: Sale, condition: Condition, c: Context<Session>) => Figures

/** Below the one root of a tree. */
const FIRST_LEVEL = 2

/** Lines count under the kind at the level that is asked for. */
function kindAbove(tree: CategoryTree, field: 'departmentId' | 'customerAreaId' | 'goodsKindsId', nameField: string): Subject {
  return (sale, { treeLevel }, c) => {
    const kinds = kindsOf(c.var.tenant)[tree]
    const path = kinds.find(({ id }) => id === sale[field])?.fullPath.split('/') ?? []
    const wanted = path[Number(treeLevel) || FIRST_LEVEL]
    const { id, name } = kinds.find(({ id }) => id === (wanted ?? sale[field])) ?? NOBODY
    // A sale whose kind is above that level counts under its own kind, in a row without the kinds below.
    return { [field]: wanted || id === NOBODY.id ? id : onlyOwn(id), [nameField]: name }
  }
}

const subjects = {
  'goods': ({ goods }, _, c) => ({
    goodsId: goods.id,
    goodsName: goods.name,
    goodsCode: goods.code,
    goodsSpecs: goods.goodsSpecs,
    smallUnitBarcode: goods.smallUnitBarcode,
    smallUnit: conversionText(goods.unitList),
    brandName: goods.brandName,
    goodsKindsName: goods.kindName,
    iconPath: withPicture(c, goods).iconPath,
  }),
  'customer': ({ customer: { id, name, code, customerAreaName, customerType, customerLevel } }) =>
    ({ customerId: id, customerName: name, customerCode: code, customerAreaName, customerType, customerLevel }),
  'salesman': ({ employeeId, employee }) =>
    ({ employeeId, employeeName: employee?.name ?? NOBODY.name, employeeCode: employee?.code, departmentName: employee?.departmentName }),
  'warehouse': ({ warehouseId, warehouse }) => ({ warehouseId, warehouseName: warehouse?.name ?? NOBODY.name, warehouseCode: warehouse?.code }),
  'brand': ({ brandId, goods }) => ({ brandId, brandName: goods.brandName || NOBODY.name }),
  'department': kindAbove('department', 'departmentId', 'departmentName'),
  'customer.area': kindAbove('customerArea', 'customerAreaId', 'customerAreaName'),
  'goods.kinds': kindAbove('goodsKinds', 'goodsKindsId', 'goodsKindsName'),
  'special': ({ saleSpecialCode, line }) => ({ saleSpecialCode, saleSpecialName: line.saleSpecialName || NOBODY.name }),
  'return.reason': ({ returnReason }) => ({ returnReason }),
} satisfies Record<string, Subject>

const bySalesmanAnd = (other: Subject): Subject => (...asked) => ({ ...subjects.salesman(asked[0]), ...other(...asked) })

const dimensions: Record<string, Subject> = {
  ...subjects,
  'salesman.goods': bySalesmanAnd(subjects.goods),
  'salesman.brand': bySalesmanAnd(subjects.brand),
  'salesman.special': bySalesmanAnd(subjects.special),
}

/** `sign` is -1 for returns: their lines count below 0, and reports show them above 0. */
function sumsOf(sales: Sale[], sign = 1) {
  const signed = (figure: number, decimals = 2) => rounded(figure * sign, decimals) || 0
  const subsidy = money(sales, ({ subsidy }) => subsidy)
  return {
    amount: signed(worthOf(sales)),
    small: signed(sumOf(sales, ({ quantity }) => quantity), 3),
    big: signed(sumOf(sales, ({ bigQuantity }) => bigQuantity), 3),
    cost: signed(costOfSales(sales)),
    profit: signed(profitOf(sales)),
    subsidy: signed(subsidy),
    subsidized: signed(profitOf(sales) + subsidy),
  }
}

function sidesOf(sales: Sale[]) {
  return {
    net: sumsOf(sales),
    sale: sumsOf(sales.filter(({ isReturn }) => !isReturn)),
    return: sumsOf(sales.filter(({ isReturn }) => isReturn), -1),
  }
}

type Sides = ReturnType<typeof sidesOf>

/** The quantity in words, where all lines are of the same goods. */
function inUnits(sales: Sale[], quantity: number): string | undefined {
  const [first] = sales
  return first && sales.every(({ goods }) => goods === first.goods) ? unitText(quantity, first.goods.unitList) : undefined
}

/** Each measure three times: net, of the sales and of the returns. */
function measuresOf(sales: Sale[], all: Sides): Figures {
  const sides = sidesOf(sales)
  const measures = (['net', 'sale', 'return'] as const).flatMap((side) => {
    const { amount, small, big, cost, profit, subsidy, subsidized } = sides[side]
    // The net fields have a word more in their names.
    const sold = side === 'net' ? 'Sale' : ''
    return Object.entries({
      [`${sold}Amount`]: amount,
      [`${sold}AmountProportion`]: `${percent(amount, all[side].amount)}%`,
      [`Big${sold}Quantity`]: big,
      [`Small${sold}Quantity`]: small,
      [`Big${sold}AvgPrice`]: ratio(amount, big, 4),
      [`Small${sold}AvgPrice`]: ratio(amount, small, 4),
      AssistUnit: inUnits(sales, small),
      CostAmount: cost,
      AvgCostPrice: ratio(cost, small, 4),
      BigAvgCostPrice: ratio(cost, big, 4),
      GrossProfitAmount: profit,
      GrossProfitRate: percent(profit, amount),
      GrossProfitProportion: `${percent(profit, all[side].profit)}%`,
      SubsidyAmount: subsidy,
      SubsidyGrossProfitAmount: subsidized,
      SubsidyGrossProfitRate: percent(subsidized, amount),
      SubsidyGrossProfitProportion: `${percent(subsidized, all[side].subsidized)}%`,
    }).map(([name, figure]) => [side + name, figure])
  })
  return { ...Object.fromEntries(measures), returnRate: `${percent(sides.return.amount, sides.sale.amount)}%` }
}

/** A report of sold lines. Its totals are those of all lines, not a sum of rounded rows. */
function saleReport(sortable: string[], workOut: (sales: Sale[], condition: Condition, c: Context<Session>) => { rows: Row[], totals: Figures }, fixed?: Condition): Report {
  const sorts = Object.fromEntries(sortable.map(field => [field, (row: Row) => Number(row[field])]))
  return (c, condition, taskId) => {
    const { rows, totals } = workOut(salesOf(c.var.tenant, { ...condition, ...fixed }), condition, c)
    return report({ rows: () => rows, sorts, totals: () => ({ id: taskId, ...totals }) })(c, condition, taskId)
  }
}

function grouped(sales: Sale[], subjectOf: (sale: Sale) => Figures, figuresOf: (sales: Sale[]) => Figures): Row[] {
  return groupsOf(sales, sale => JSON.stringify(subjectOf(sale)))
    .sort((a, b) => Math.abs(worthOf(b)) - Math.abs(worthOf(a)))
    .map(group => ({ id: group[0].id, rowDataType: 0, ...subjectOf(group[0]), ...figuresOf(group) }))
}

function statistic(subject: Subject): Report {
  const fields = Object.keys(measuresOf([], sidesOf([])))
  return saleReport(fields, (sales, condition, c) => {
    const all = sidesOf(sales)
    return { rows: grouped(sales, sale => subject(sale, condition, c), group => measuresOf(group, all)), totals: measuresOf(sales, all) }
  }, subject === subjects['return.reason'] ? { onlyReturn: true } : undefined)
}

function ranking(subject: Subject): Report {
  const figuresOf = (sales: Sale[]) =>
    ({ saleAmount: worthOf(sales), billQuantity: billCount(sales), assistUnit: inUnits(sales, sumsOf(sales).small) })
  return saleReport(['saleAmount'], (sales, condition, c) =>
    ({ rows: grouped(sales, sale => subject(sale, condition, c), figuresOf), totals: figuresOf(sales) }))
}

function lineFigures(sales: Sale[]): Figures {
  const { amount, small, big, cost, profit, subsidy, subsidized } = sumsOf(sales)
  return {
    saleAmount: amount,
    quantity: small,
    bigQuantity: big,
    smallPrice: ratio(amount, small, 4),
    bigUnitPrice: ratio(amount, sumOf(sales, ({ bigQuantity }) => bigQuantity), 4),
    unitCostAmount: cost,
    grossProfitAmount: profit,
    grossProfitRate: percent(profit, amount),
    subsidyAmount: subsidy,
    subsidyGrossProfitAmount: subsidized,
    subsidyGrossProfitRate: percent(subsidized, amount),
  }
}

const detail = saleReport(['saleAmount', 'bigQuantity', 'grossProfitAmount', 'subsidyGrossProfitAmount'], (sales, condition, c) => ({
  totals: lineFigures(sales),
  rows: sales.map((sale): Row => {
    const { id, bill, line, goods, customer, employee, warehouse, time, quantity, unitQuantity, returnReason } = sale
    return {
      id,
      billId: bill.id,
      billNo: bill.billNo,
      billCatId: bill.billCatId,
      billStateId: bill.billState,
      billStateName: dictText('bill_state', bill.billState),
      billTime: time,
      relationOrderNo: bill.saleBookingId && knownBill(c.var.tenant, bill.saleBookingId)?.billNo,
      customerName: customer.name,
      handledName: employee?.name,
      departmentName: bill.departmentName,
      warehouseName: warehouse?.name,
      ...subjects.goods(sale, condition, c),
      ...lineFigures([sale]),
      unitConvert: conversionText(goods.unitList),
      unitQuantityName: `${unitQuantity}${line.unitName ?? ''}`,
      unitAssist: unitText(quantity, goods.unitList),
      unitPrice: line.unitPrice,
      saleSpecialName: line.saleSpecialName,
      manufactureDate: line.manufactureDate,
      manufactureDateRemarks: line.manufactureDateRemarks,
      returnReason,
    }
  }),
}))

const SALES = 'report.busi.sale.saling'

export const saleStatistics: Record<string, Report> = Object.fromEntries([
  ...Object.entries(dimensions).map(([name, subject]) => [`${SALES}.${name}.aggr`, statistic(subject)]),
  ...['salesman', 'goods', 'brand', 'customer'].map(name => [`${SALES}.rank.${name}.aggr`, ranking(dimensions[name])]),
])

export const saleDetail = { [`${SALES}.detail`]: detail }
