import type { Filter } from '../../kit/records'
import type { Session } from '../../system/session'
import type { Tenant } from '../../system/tenants'
import type { Figures } from './figures'
import type { AccountingEntry, DeliveryLineQuery, DeliveryStats, DeliveryStatsInfo, StatsPayment } from '@/api/delivery'
import { groupBy, uniq } from 'es-toolkit'
import { Hono } from 'hono'
import { paidBy } from '../../bills/payments'
import { rounded, sumOf } from '../../kit/amounts'
import { isWithin } from '../../kit/dates'
import { answer, bodyOf } from '../../kit/envelope'
import { among, Records } from '../../kit/records'
import { filedUnder } from '../../master/kinds'
import { INTO_ACCOUNT, ON_ACCOUNT } from '../sale/money'
import { allFigures, amountOf, delivered, lineOf, OLD_RECEIVABLE, RETURN, SALE, withoutDebt } from './figures'
import { tripOf } from './trip'

const FROM_BILL = 10
const FROM_OLD_BILL = 20

const total = (figures: Figures[], field: 'refused' | 'odd') => rounded(sumOf(figures, figure => figure[field]))

function totalsOf(figures: Figures[]): DeliveryStatsInfo {
  const [sales, old, returns] = [SALE, OLD_RECEIVABLE, RETURN].map(type => figures.filter(({ billType }) => billType === type))
  const returned = sales.flatMap(({ bill }) => bill.billDetail).filter(({ quantity }) => Number(quantity) < 0)
  return {
    billNums: figures.length,
    billAmount: amountOf(figures),
    saleBillNums: sales.length,
    saleBillAmount: amountOf(sales),
    saleBillReturnAmount: rounded(sumOf(returned, ({ saleAmount }) => saleAmount)),
    receiveNums: old.length,
    availableBalance: amountOf(old),
    saleReturnBillNums: returns.length,
    saleReturnAmount: amountOf(returns),
  }
}

function statsOf(all: Figures[]): DeliveryStats {
  const figures = delivered(all)
  const payments = figures.flatMap(({ bill: { billNo = '', customerName, address }, billType, amount, payments }) =>
    payments.map(payment => ({ ...payment, billNo, billType, billAmount: amount, customerName, address } satisfies StatsPayment)))
  const cash = groupBy(payments.filter(({ paymentType }) => paymentType === INTO_ACCOUNT), ({ fundAccountId = '' }) => fundAccountId)
  return {
    oldReceivableAmount: rounded(amountOf(all) + total(figures, 'refused')),
    billAmount: amountOf(figures),
    undeliveryAmount: amountOf(all.filter(({ stop }) => stop.isNotDelivered)),
    rejectionAmount: total(figures, 'refused'),
    chargeAmount: paidBy(payments.filter(({ paymentType }) => paymentType === ON_ACCOUNT)),
    eraseOddAmount: total(figures, 'odd'),
    billNums: all.length,
    customerNums: uniq(all.map(({ bill }) => bill.customerId)).length,
    realAmount: paidBy(withoutDebt(payments)),
    payments,
    accountList: Object.entries(cash).map(([id, lines]) =>
      ({ id, name: lines[0].fundAccountName ?? '', acctAttr: Boolean(lines[0].acctAttr), paymentAmount: paidBy(lines) })),
  }
}

function accountingOf({ stop, bill, amount, payments }: Figures): AccountingEntry {
  return {
    sourceId: bill.id,
    linkBillNo: bill.billNo ?? '',
    sourceFrom: stop.isOld ? FROM_OLD_BILL : FROM_BILL,
    billAmount: amount,
    linkCustomerName: bill.customerName,
    address: bill.address,
    accountPayments: payments.filter(({ paymentType }) => paymentType === INTO_ACCOUNT),
  }
}

function labelsOf(figures: Figures): number[] {
  const { isNotDelivered, isReturn, hasSettlement } = lineOf(figures)
  const labels = [isNotDelivered, isReturn, hasSettlement].flatMap((isSet, label) => isSet ? label : [])
  return labels.length ? labels : [3]
}

function lineFilters(tenant: Tenant): Record<string, Filter<Figures>> {
  const onBill = (field: 'customerId' | 'handledBy' | 'warehouseId' | 'dataSourceType'): Filter<Figures> => ({ bill }, wanted) => among(wanted, bill[field])
  const onLines = (field: 'goodsId' | 'brandId'): Filter<Figures> => ({ bill }, wanted) => bill.billDetail.some(line => among(wanted, line[field]))
  return {
    keywords: ({ bill }, wanted) => [bill.billNo, bill.customerName, ...bill.billDetail.map(({ name }) => name)].some(text => text?.includes(String(wanted))),
    dateRangeKind: ({ bill }, _, data) => isWithin(bill.businessTime ?? '', data),
    customerIds: onBill('customerId'),
    goodsIds: onLines('goodsId'),
    brandIds: onLines('brandId'),
    handledBys: onBill('handledBy'),
    departmentIds: ({ bill }, ...asked) => filedUnder<typeof bill>(tenant, 'department', 'departmentId')(bill, ...asked),
    warehouseIds: onBill('warehouseId'),
    billSource: onBill('dataSourceType'),
    billTypes: ({ billType }, wanted) => among(wanted, billType),
    billLabels: (figures, wanted) => labelsOf(figures).some(label => among(wanted, label)),
    minAmount: ({ amount }, least) => amount >= Number(least),
    maxAmount: ({ amount }, most) => amount <= Number(most),
  }
}

const figuresAt = (tenant: Tenant, id?: string) => allFigures(tenant, tripOf(tenant, id))

/** What is read of a delivery, in any state. */
export const statistics = new Hono<Session>()
  .get('/bill/delivery/getStateById', c => answer(c, tripOf(c.var.tenant, c.req.query('billId')).billState))
  .get('/bill/delivery/detail/statsInfo', c => answer(c, totalsOf(figuresAt(c.var.tenant, c.req.query('billId')))))
  .get('/bill/delivery/detail/stats', (c) => {
    const trip = tripOf(c.var.tenant, c.req.query('billId'))
    return answer(c, { billNo: trip.billNo, ...statsOf(allFigures(c.var.tenant, trip)) })
  })
  .get('/bill/single/payment/accounting/detail', (c) => {
    const entries = delivered(figuresAt(c.var.tenant, c.req.query('billId'))).map(accountingOf)
    return answer(c, entries.filter(({ accountPayments }) => accountPayments?.some(({ fundAccountId }) => fundAccountId === c.req.query('fundAccountId'))))
  })
  .post('/bill/delivery/detail/query', async (c) => {
    const query = await bodyOf<DeliveryLineQuery>(c)
    const asked = figuresAt(c.var.tenant, query.saleDeliveryId).filter(({ bill }) => query.bills.some(({ billId }) => billId === bill.id))
    const rows = asked.map(figures => ({ ...figures, id: figures.stop.id }))
    return answer(c, new Records(rows, { filters: lineFilters(c.var.tenant) }).filter({ ...query }).map(lineOf))
  })
