import type { Stored } from '../../../bills/billType'
import type { CustomerName } from '../../../master/customers'
import type { KindName } from '../../../master/kinds'
import type { Tenant } from '../../../system/tenants'
import type { StoredAdvance } from '../advance'
import type { StoredFee } from '../fee'
import type { StoredReceipt } from '../receipt'
import type { BillCat } from '@/common/config/bills'
import dayjs from 'dayjs'
import { CATS } from '../../../../src/common/config/bills'
import { reversalOf } from '../../../bills/actions'
import { typeOf } from '../../../bills/registry'
import { CANCELLED, EFFECTIVE, REVERSED, SAVED } from '../../../bills/states'
import { billsOf, effectiveBills } from '../../../bills/store'
import { rounded, sumOf } from '../../../kit/amounts'
import { idOf } from '../../../kit/make'
import { openItems } from '../../../ledger/balances'
import { customerNamed } from '../../../master/customers'
import { carsOf } from '../../../master/fleet'
import { fundAccountNamed } from '../../../master/funds'
import { kindNamed } from '../../../master/kinds'
import { employeeNamed } from '../../../master/staff'
import { otherCompaniesOf, REGULAR_SUPPLIER, supplierNamed } from '../../../master/suppliers'
import { setupOf } from '../../../system/setup'
import { isPrepaid } from '../../sale/money'
import { openOnOrder } from '../advance'
import { IN_APPROVAL, PASSED } from '../fee'
import { openBills, RECEIPT_TYPE } from '../openBills'
import { trailFor } from '../trail'
import { ALL_SIDES, sampleDebts, SLOW_PAYER } from './debts'

type Sample<B> = [summary: string, billState: number, fields: Partial<B>]

const CASHIER = '施敏'

/** The sample bills are dated today, so that the lists show them when they open. A reversed bill is followed by its reversal. */
function* numbered<B extends Stored>(tenant: Tenant, cat: BillCat, samples: Iterable<Sample<B>>): Iterable<Stored> {
  const { id: handledBy, departmentId } = employeeNamed(tenant, CASHIER)
  let count = 0
  const next = (name: string) => {
    const time = dayjs().startOf('day').add(++count, 'second').format('YYYY-MM-DD HH:mm:ss')
    const billNo = `${typeOf(cat.id).prefix}${dayjs().format('YYYYMMDD')}${8000 + count}`
    return { id: idOf(cat.code, tenant.name, name), billNo, businessTime: time, createTime: time }
  }
  for (const [summary, billState, fields] of samples) {
    const header = next(summary)
    const reached = (state: number) => trailFor(state, CASHIER, header.createTime)
    const trail = { createName: CASHIER, updateName: CASHIER, updateTime: header.createTime, ...billState === REVERSED && reached(EFFECTIVE), ...reached(billState) }
    yield { ...header, ...trail, billCatId: cat.id, billState, summary, handledBy, departmentId, dataSourceType: 25, ...fields } as Stored
    if (billState === REVERSED)
      yield reversalOf(tenant, billsOf(tenant).find(header.id), next(`${summary} reversal`))
  }
}

function into(tenant: Tenant, account: '总部现金' | '基本户', paymentAmount: number) {
  const { id, name } = fundAccountNamed(tenant, account)
  return [{ paymentType: 0, fundAccountId: id, fundAccountName: name, paymentAmount }]
}

function* receipts(tenant: Tenant): Iterable<Sample<StoredReceipt>> {
  const [carrier, , , , advertiser, landlord] = otherCompaniesOf(tenant).rows
  const bank = (amount: number) => ({ payments: { fundAccounts: into(tenant, '基本户', amount) } })

  /** A part of each of the party's last bills that nobody has locked. */
  function paying(receiptType: number, partyId: string, amounts: number[]) {
    const open = openBills(tenant, { receiptType, partyId })
      .filter(({ billCatId, lockAmount, writeoffAbleAmount }) => [25, 32].includes(billCatId) && !lockAmount && writeoffAbleAmount > Math.max(...amounts))
    const writeoffs = open.slice(-amounts.length).map((row, index) => ({ ...row, writeoffAmount: amounts[index], recepayableAmount: amounts[index] }))
    return { receiptType, writeoffs, ...bank(rounded(sumOf(writeoffs, ({ writeoffAmount }) => writeoffAmount))) }
  }
  function debt(name: CustomerName, ...amounts: number[]) {
    const customerId = customerNamed(tenant, name).id
    return { customerId, ...paying(RECEIPT_TYPE.debt, customerId, amounts) }
  }

  yield ['收上月货款', EFFECTIVE, debt(SLOW_PAYER, 20, 30)]
  yield ['转账待确认', SAVED, debt(SLOW_PAYER, 15)]
  yield ['收错客户', REVERSED, debt(SLOW_PAYER, 10)]
  yield ['重复录入', CANCELLED, debt(SLOW_PAYER, 10)]

  const salesman = employeeNamed(tenant, '李晓明')
  const payable = openItems(tenant, 'payable', customerNamed(tenant, ALL_SIDES).supplierId!).find(({ offsetAbleAmount }) => offsetAbleAmount === 300)
  yield ['货款与采购款互抵', EFFECTIVE, {
    ...debt(ALL_SIDES, 400.6),
    eraseOddAmount: 0.6,
    payments: {
      fundAccounts: into(tenant, '总部现金', 150),
      handlerCollections: [{ paymentType: 1, handledBy: salesman.id, handledName: salesman.name, paymentAmount: 50 }],
      receiptsBalance: 100,
      offsetPayables: [{ paymentType: 3, recepayableId: payable?.recepayableId, paymentAmount: 100 }],
    },
  }]

  const supplierId = supplierNamed(tenant, REGULAR_SUPPLIER).id
  yield ['季度返利到账', EFFECTIVE, { supplierId, ...paying(RECEIPT_TYPE.rebate, supplierId, [5]) }]
  yield ['货损赔款', EFFECTIVE, { otherCompanyId: carrier.id, ...paying(RECEIPT_TYPE.otherReceivable, carrier.id, [5]) }]
  yield ['冰柜押金', EFFECTIVE, { receiptType: RECEIPT_TYPE.deposit, otherCompanyId: advertiser.id, ...bank(2000) }]
  yield ['周转借款', SAVED, { receiptType: RECEIPT_TYPE.loan, otherCompanyId: landlord.id, ...bank(30000) }]
  yield ['代收水电费', EFFECTIVE, { receiptType: RECEIPT_TYPE.other, otherCompanyId: landlord.id, ...bank(368.5) }]
  yield ['股东增资', EFFECTIVE, { receiptType: RECEIPT_TYPE.capital, receivableAmount: 50000, ...bank(50000) }]
}

function advances(tenant: Tenant): Sample<StoredAdvance>[] {
  const general = (name: CustomerName, paid: number, preferentialAmount = 0) =>
    ({ customerId: customerNamed(tenant, name).id, advanceReceiptsAmount: paid + preferentialAmount, preferentialAmount, payments: into(tenant, '基本户', paid) })
  const order = effectiveBills(tenant, CATS.SALE_ORDER.id).find(order => isPrepaid(order) && openOnOrder(tenant, order).receivableAvailableAmount > 100)
  const special = order && { customerId: order.customerId, isSaleBooking: true, saleBookingId: order.id, advanceReceiptsAmount: 100, payments: into(tenant, '基本户', 100) }
  return [
    ['存一千送五十', EFFECTIVE, general('井湾子副食', 1000, 50)],
    ['退回部分预收款', EFFECTIVE, general('井湾子副食', -200)],
    ['下月货款', SAVED, general('圭塘饭馆', 500)],
    ['金额录错', REVERSED, general('圭塘饭馆', 5000)],
    ['客户取消', CANCELLED, general('圭塘饭馆', 300)],
    ...special ? [['订单定金', SAVED, special] satisfies Sample<StoredAdvance>] : [],
  ]
}

function fees(tenant: Tenant): Sample<StoredFee>[] {
  const [carrier] = otherCompaniesOf(tenant).rows
  const [car] = carsOf(tenant).rows

  function spent(...lines: [item: KindName<'financeIncomeExpenditure'>, amount: number][]): Partial<StoredFee> {
    const details = lines.map(([name, reimburseAmount]) =>
      ({ incomeExpenditureCode: kindNamed(tenant, 'financeIncomeExpenditure', name).code, incomeExpenditureName: name, reimburseAmount }))
    return { details, payments: { fundAccounts: into(tenant, '总部现金', sumOf(details, ({ reimburseAmount }) => reimburseAmount)) } }
  }
  const waiting = (fee: Partial<StoredFee>) => setupOf(tenant).feeSettleMustActived ? { ...fee, payments: {} } : fee
  const hung = { otherCompanys: [{ otherCompanyId: carrier.id, otherCompanyName: carrier.name, paymentAmount: 680 }] }

  return [
    ['送货车加油和卸货', EFFECTIVE, { ...spent(['运输费', 320], ['装卸费', 60]), carId: car.id, licensePlate: car.licensePlate }],
    ['本月物流费挂账', EFFECTIVE, { ...spent(['运输费', 680]), payments: hung }],
    ['打印纸', SAVED, waiting(spent(['办公费', 86.5]))],
    ['株洲出差', IN_APPROVAL, waiting(spent(['差旅费', 412]))],
    ['端午促销物料', PASSED, waiting(spent(['促销费', 1200]))],
    ['电费录重', REVERSED, spent(['房租水电', 530])],
    ['票据不全', CANCELLED, waiting(spent(['差旅费', 95]))],
    ['司机自带车补贴', EFFECTIVE, spent(['运输费补贴', 150], ['基本工资', 400])],
  ]
}

export function* moneySamples(tenant: Tenant): Iterable<Stored> {
  yield* sampleDebts(tenant)
  yield* numbered(tenant, CATS.RECEIPT, receipts(tenant))
  yield* numbered(tenant, CATS.ADVANCE_PAYMENT, advances(tenant))
  yield* numbered(tenant, CATS.FEE_EXPENSE, fees(tenant))
}
