import type { DateQuery } from '../../kit/dates'
import type { Entry } from '../../ledger/ledger'
import type { Report } from '../../system/reports'
import type { Tenant } from '../../system/tenants'
import type { Figures } from '@/api/reportModel'
import { uniq } from 'es-toolkit'
import { CATS } from '../../../src/common/config/bills'
import { EFFECTIVE, REVERSAL, REVERSED } from '../../bills/states'
import { billsOf } from '../../bills/store'
import { rounded } from '../../kit/amounts'
import { isWithin } from '../../kit/dates'
import { costOf } from '../../ledger/stock'
import { customersOf } from '../../master/customers'
import { goodsOf } from '../../master/goods'
import { suppliersOf } from '../../master/suppliers'
import { warehousesOf } from '../../master/warehouses'
import { report } from '../../system/reports'
import { visitsOf } from '../visits/store'
import { feesOf } from './fees'
import { entriesIn, movesOf, NOBODY, percent, ratio, slotsOf, sumsBy, upToEndOf, worthOf } from './figures'
import { accountKind, debtsAt, employeeName } from './returnedMoney'
import { billCount, comesBack, costOfSales, profitOf, salesOf } from './sales'

type Block = (tenant: Tenant, range: DateQuery) => { totals: Figures, rows?: Figures[] }

const [FROM_THE_CAR, ON_A_VISIT] = [26, 27]

const netSales = (tenant: Tenant, range: DateQuery) => worthOf(salesOf(tenant, range))
const nameIn = (records: { id: string, name: string }[], wanted: string) => (records.find(({ id }) => id === wanted) ?? NOBODY).name
const topFive = (sums: ReturnType<typeof sumsBy>) => sums.filter(({ amount }) => amount > 0).slice(0, 5)

/** How often a balance was turned over in a range: what was sold, divided by the mean of the balance at its start and its end. */
const turnover = (sold: number, closing: number, change: number) => ratio(sold, closing - change / 2)

function bySide<Line extends { isReturn: boolean }>(lines: Line[]): [forth: Line[], back: Line[]] {
  return [lines.filter(({ isReturn }) => !isReturn), lines.filter(({ isReturn }) => isReturn)]
}

const saling: Block = (tenant, range) => {
  const sales = salesOf(tenant, range)
  const [sold, returned] = bySide(sales)
  const received = [...entriesIn(tenant, 'fund', range), ...entriesIn(tenant, 'collected', range)]
  const receivedBy = (...cats: number[]) => worthOf(received.filter(({ source }) => cats.includes(source.billCatId)))
  const settling = new Set(entriesIn(tenant, 'receivable', range).map(({ source }) => source.billId))
  const [direct, advance] = [receivedBy(CATS.SALE.id, CATS.SALE_RETURN.id), receivedBy(CATS.ADVANCE_PAYMENT.id, CATS.SALE_ORDER.id)]
  const onDebts = rounded(worthOf(received.filter(({ source }) => settling.has(source.billId))) - direct)
  return {
    totals: {
      amount: worthOf(sold),
      billNums: billCount(sold),
      returnAmount: -worthOf(returned) || 0,
      billNumsReturn: billCount(returned),
      amountNet: worthOf(sales),
      billNumsNet: billCount(sales),
      costAmount: costOfSales(sales),
      grossProfitAmount: profitOf(sales),
      grossProfitRate: percent(profitOf(sales), worthOf(sales)),
      receiptAmount: rounded(direct + onDebts + advance),
      receiptAmountDirect: direct,
      receiptAmountHistory: onDebts,
      receiptAmountAdvance: advance,
    },
    rows: slotsOf(range).map((slot) => {
      const [amount, amountNet] = [sold, sales].map(lines => worthOf(lines.filter(({ time }) => time.startsWith(slot))))
      return { axisLabelX: slot, amount, amountNet }
    }),
  }
}

const visit: Block = (tenant, range) => {
  const visits = visitsOf(tenant).filter(({ skipReason, startTime }) => !skipReason && isWithin(startTime, range))
  const sales = salesOf(tenant, range)
  const [onVisits, fromCars] = [ON_A_VISIT, FROM_THE_CAR].map(source => sales.filter(({ bill }) => Number(bill.dataSourceType) === source))
  const onTheRoad = [...onVisits, ...fromCars]
  return {
    totals: {
      visitNum: visits.length,
      visitCustomerNum: uniq(visits.map(({ customerId }) => customerId)).length,
      visitBillNum: billCount(onVisits),
      visitBillAmount: worthOf(onVisits),
      carBillNum: billCount(fromCars),
      carBillAmount: worthOf(fromCars),
      visitBillRatio: percent(billCount(onTheRoad), visits.length),
      visitBillAmountRatio: percent(worthOf(onTheRoad), worthOf(sales)),
    },
  }
}

function boughtLines(tenant: Tenant, range: DateQuery) {
  const directions: Record<number, number> = { [CATS.PURCHASE.id]: 1, [CATS.PURCHASE_RETURN.id]: -1 }
  return billsOf(tenant).rows.filter(({ billCatId, billState, businessTime = '' }) =>
    billCatId in directions && [EFFECTIVE, REVERSED, REVERSAL].includes(billState) && isWithin(businessTime, range)).flatMap(bill => bill.billDetail.map(({ quantity, purchaseAmount }) => ({
    bill,
    isReturn: comesBack(bill, directions[bill.billCatId] * Number(quantity)),
    amount: directions[bill.billCatId] * rounded(purchaseAmount),
  })))
}

const purchase: Block = (tenant, range) => {
  const lines = boughtLines(tenant, range)
  const [bought, returned] = bySide(lines)
  return {
    totals: {
      amountTotal: worthOf(bought),
      billNums: billCount(bought),
      amountTotalReturn: -worthOf(returned) || 0,
      billNumsReturn: billCount(returned),
      amountTotalNet: worthOf(lines),
      billNumsNet: billCount(lines),
      purchaseRatio: ratio(worthOf(lines), netSales(tenant, range)),
    },
    rows: slotsOf(range).map((slot) => {
      const [amountTotal, amountTotalNet] = [bought, lines].map(some => worthOf(some.filter(({ bill }) => bill.businessTime?.startsWith(slot))))
      return { axisLabelX: slot, amountTotal, amountTotalNet }
    }),
  }
}

const stock: Block = (tenant, range) => {
  const costs = new Map(goodsOf(tenant).rows.map(goods => [goods.id, costOf(goods)]))
  const atCost = (entries: Entry[]) => entries.map(entry => ({ ...entry, amount: entry.amount * (costs.get(entry.item!) ?? 0) }))
  const [lying, moved] = [upToEndOf(range), range].map(days => atCost(entriesIn(tenant, 'stock', days)))
  const { added, taken } = movesOf(tenant, moved)
  return {
    totals: { amount: worthOf(lying), ratioSaling: turnover(netSales(tenant, range), worthOf(lying), added - taken), amountIn: added, amountOut: taken },
    rows: sumsBy(lying, ({ of }) => nameIn(warehousesOf(tenant).rows, of))
      .filter(({ amount }) => amount)
      .map(({ name, amount }) => ({ axisLabelX: name, amount })),
  }
}

const fund: Block = (tenant, range) => {
  const [accounts, collected] = [entriesIn(tenant, 'fund'), entriesIn(tenant, 'collected')]
  const cash = worthOf(accounts.filter(entry => accountKind(tenant, entry) === 'cash'))
  const { added, taken } = movesOf(tenant, [...entriesIn(tenant, 'fund', range), ...entriesIn(tenant, 'collected', range)])
  return {
    totals: {
      balance: worthOf([...accounts, ...collected]),
      balanceCash: cash,
      balanceBankAcct: rounded(worthOf(accounts) - cash),
      balanceEmp: worthOf(collected),
      amountReceipt: added,
      amountPaid: taken,
    },
  }
}

/** The segment of the ring that an item counts under: the first that fits its full name. */
const SEGMENTS: [field: string, items: RegExp][] = [['feeDelivery', /运输费|装卸费/], ['feeStock', /商品损耗/], ['feeSaling', /^销售费用/], ['feeLogistics', /./]]

const costprice: Block = (tenant, range) => {
  const fees = feesOf(tenant, range)
  const feeMainBusi = costOfSales(salesOf(tenant, range))
  const segments = sumsBy(fees, ({ item }) => SEGMENTS.find(([, items]) => items.test(item.fullName ?? item.name))![0])
  return {
    totals: { feeTotal: rounded(feeMainBusi + worthOf(fees)), feeMainBusi, ...Object.fromEntries(segments.map(({ name, amount }) => [name, amount])) },
    rows: topFive(sumsBy(fees, ({ item }) => item.name)).map(({ name, amount }) => ({ feeName: name, feeTotal: amount })),
  }
}

const receivable: Block = (tenant, range) => {
  const debts = debtsAt(tenant, range)
  const sold = netSales(tenant, range)
  const { added, taken } = movesOf(tenant, entriesIn(tenant, 'receivable', range))
  const debtors = [
    sumsBy(debts, ({ customerId }) => nameIn(customersOf(tenant).rows, customerId)),
    sumsBy(debts, ({ employeeId }) => employeeName(tenant, employeeId)),
  ]
  return {
    totals: {
      balance: worthOf(debts),
      turnoverRate: turnover(sold, worthOf(debts), added - taken),
      balanceAddDura: added,
      ralativeToSalingRate: percent(added, sold),
      balanceReduceDura: taken,
      balanceChange: rounded(added - taken),
    },
    rows: debtors.flatMap((sums, rowDataType) => topFive(sums).map(({ name, amount }) => ({ rowDataType, axisLabel: name, balance: amount }))),
  }
}

const payable: Block = (tenant, range) => {
  const debts = entriesIn(tenant, 'payable', upToEndOf(range))
  const { added, taken } = movesOf(tenant, entriesIn(tenant, 'payable', range))
  return {
    totals: { payablesBalance: worthOf(debts), addAmount: added, reduceAmount: taken },
    rows: topFive(sumsBy(debts, ({ of }) => nameIn(suppliersOf(tenant).rows, of))).map(({ name, amount }) => ({ axisLabel: name, payablesBalance: amount })),
  }
}

function reportOf(block: Block): Report {
  return (c, condition, taskId) => {
    const { totals, rows = [] } = block(c.var.tenant, condition)
    return report({ rows: () => rows.map((row, index) => ({ ...row, id: String(index) })), totals: () => totals })(c, condition, taskId)
  }
}

const blocks = { saling, 'customer.visit': visit, purchase, stock, fund, costprice, 'fin.receivable': receivable, 'fin.payable': payable }

export const dashboard = Object.fromEntries(Object.entries(blocks).map(([name, block]) => [`report.databoart.${name}`, reportOf(block)]))
