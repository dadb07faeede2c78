import type { Filter } from '../../kit/records'
import type { Tenant } from '../../system/tenants'
import type { OpenRow } from '../money/openBills'
import type { Customer } from '@/api/customer'
import type { OpenBillRow } from '@/api/reportModel'
import { uniq } from 'es-toolkit'
import { knownBill } from '../../bills/store'
import { isWithin } from '../../kit/dates'
import { containedIn, equalTo, Records } from '../../kit/records'
import { balancesOf, debtOf } from '../../ledger/balances'
import { ledgerOf } from '../../ledger/ledger'
import { chainCustomersOf, customersOf, storesOf } from '../../master/customers'
import { filedUnder } from '../../master/kinds'
import { report } from '../../system/reports'
import { openBills, RECEIPT_TYPE } from '../money/openBills'
import { daysSince } from '../visits/times'
import { money } from './figures'

/** A customer, or a chain with its own account and those of its stores. */
type Party = Partial<Customer> & Pick<Customer, 'id' | 'code' | 'name' | 'isStop'>

const accountOf = (tenant: Tenant, id: string) => ({ id, ...balancesOf(tenant, { id }), offsetReceivableBalance: debtOf(tenant, id) })

type Account = ReturnType<typeof accountOf>

function sumOfAccounts(accounts: Account[]) {
  return {
    receivableBalance: money(accounts, ({ receivableBalance }) => receivableBalance),
    advanceReceiptsBalance: money(accounts, ({ advanceReceiptsBalance }) => advanceReceiptsBalance),
    marketExpensesBalance: money(accounts, ({ marketExpensesBalance }) => marketExpensesBalance),
    offsetReceivableBalance: money(accounts, ({ offsetReceivableBalance }) => offsetReceivableBalance),
  }
}

function partiesOf(tenant: Tenant) {
  const customers = new Map([...customersOf(tenant).rows, ...chainCustomersOf(tenant).rows].map(({ id }) => [id, accountOf(tenant, id)]))
  const listed = (party: Party, owners: { id: string }[], isChainCustomers: boolean) => {
    const accounts = owners.map(({ id }) => customers.get(id)!)
    return { ...party, ...sumOfAccounts(accounts), customerId: party.id, customerCode: party.code, customerName: party.name, isChainCustomers, accounts }
  }
  return [
    ...customersOf(tenant).rows.map(customer => listed(customer, [customer], false)),
    ...chainCustomersOf(tenant).rows.map(({ id, code, name, isStop }) => listed({ id, code, name, isStop }, [{ id }, ...storesOf(tenant, id)], true)),
  ]
}

type Listed = ReturnType<typeof partiesOf>[number]

function filtersOf(tenant: Tenant): Record<string, Filter<Listed>> {
  return {
    keywords: containedIn('name', 'code'),
    customerAreaIds: filedUnder(tenant, 'customerArea', 'customerAreaId'),
    customerTypes: equalTo('customerType'),
    customerLevels: equalTo('customerLevel'),
    salesmanIds: equalTo('salesmanId'),
    priceTypeIds: equalTo('applySupplyPrice'),
    settlementMethods: equalTo('settlementMethod'),
    priceOrderKinds: equalTo('priceOrderKind'),
    isSupplier: equalTo('isSupplier'),
    isOffer: equalTo('isOffer'),
    isChainStore: equalTo('isChainStore'),
    status: equalTo('isStop'),
    offsetReceivableBalanceBegin: ({ offsetReceivableBalance }, least) => offsetReceivableBalance >= Number(least),
    offsetReceivableBalanceEnd: ({ offsetReceivableBalance }, most) => offsetReceivableBalance <= Number(most),
    isNotViewBalanceZero: ({ accounts }, isWanted) => !isWanted || Object.values(sumOfAccounts(accounts)).some(Boolean),
  }
}

function openBillRow(tenant: Tenant, row: OpenRow): OpenBillRow {
  const { recepayableId, billNo = '', billCatId = 0, billCatName, businessTime = '', writeoffAbleAmount, lockAmount, comegoId, comegoName } = row
  const ledger = ledgerOf(tenant)
  const creditDays = knownBill(tenant, recepayableId)?.billPayment?.find(({ accountingPeriodDays }) => accountingPeriodDays)?.accountingPeriodDays
    ?? customersOf(tenant).find(comegoId).accountingPeriodDays
  return {
    ...{ id: recepayableId, billId: recepayableId, recepayableId, billNo, billCatId, billCatName, comegoId, comegoName },
    billTime: businessTime,
    billAmount: ledger.madeBy(recepayableId).find(({ item }) => item === recepayableId)?.amount,
    unsettledAmount: money([writeoffAbleAmount, lockAmount], part => part),
    ableAmount: writeoffAbleAmount,
    lockAmount: Number(lockAmount),
    residueAccountingPeriodDays: creditDays === undefined ? undefined : Number(creditDays) - daysSince(businessTime),
  }
}

export const accounting = {
  'report.current.query.balance.customer': report({
    rows: ({ tenant }, condition) => new Records(partiesOf(tenant), { filters: filtersOf(tenant) }).filter(condition),
    // A store that is listed beside its chain counts once.
    totals: rows => sumOfAccounts(uniq(rows.flatMap(({ accounts }) => accounts))),
  }),

  'report.current.settlement.query.customer': report({
    rows: ({ tenant }, condition) => [condition.customerIds].flat().flatMap(id => openBills(tenant, { receiptType: RECEIPT_TYPE.debt, partyId: String(id) })).filter(({ businessTime = '' }) => isWithin(businessTime, condition)).map(row => openBillRow(tenant, row)),
  }),
}
