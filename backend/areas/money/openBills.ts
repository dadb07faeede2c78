import type { OpenItem } from '../../ledger/balances'
import type { MoneyBook, Place } from '../../ledger/ledger'
import type { Tenant } from '../../system/tenants'
import type { Num } from '@/api/bill'
import type { WriteoffRow } from '@/api/moneyModel'
import { getBillCatById } from '../../../src/common/config/bills'
import { openItems } from '../../ledger/balances'
import { OPENING_BALANCE } from '../../ledger/opening'
import { customersOf, storesOf } from '../../master/customers'
import { otherCompaniesOf, suppliersOf } from '../../master/suppliers'

export const RECEIPT_TYPE = { debt: 0, rebate: 1, deposit: 2, loan: 3, otherReceivable: 4, other: 5, capital: 6 }
export const PARTY = { customer: 1, supplier: 2, otherCompany: 3 }

const MARKET_EXPENSE = 33

export type OpenRow = WriteoffRow & Pick<OpenItem, 'handledBy' | 'departmentId' | 'summary'> & { recepayableId: string }

interface Payer {
  receiptType?: Num
  partyId?: string
  /** Adds the other receivables (其他应收) of a customer who is also one of the other companies (其他往来单位). */
  isChooseOther?: boolean
  /** The receipt that asks. What it has locked itself counts as open. */
  billId?: string
}

function catName(billCatId: number): string | undefined {
  return billCatId === OPENING_BALANCE ? '应收账款初始化' : getBillCatById(billCatId)?.name
}

export function rowsIn(tenant: Tenant, book: MoneyBook, comegoType: number, party: { id: string, name: string }, forBill?: string): OpenRow[] {
  return openItems(tenant, book, party.id, forBill).map(({ offsetAbleAmount, ...item }) => ({
    ...item,
    billId: item.recepayableId,
    billCatName: catName(item.billCatId),
    recepayableType: false,
    comegoType,
    comegoId: party.id,
    comegoName: party.name,
    writeoffAbleAmount: offsetAbleAmount,
  }))
}

/** What a receipt can write off, the oldest first. A chain pays for its stores. */
export function openBills(tenant: Tenant, { receiptType, partyId = '', isChooseOther, billId }: Payer): OpenRow[] {
  const rows = (book: MoneyBook, comegoType: number, parties: { id: string, name: string }[]) =>
    parties.flatMap(party => rowsIn(tenant, book, comegoType, party, billId))
  const companies = (wanted?: string) => otherCompaniesOf(tenant).rows.filter(({ id }) => id === wanted)

  if (Number(receiptType) === RECEIPT_TYPE.rebate)
    return rows('rebate', PARTY.supplier, suppliersOf(tenant).rows.filter(({ id }) => id === partyId))
  if (Number(receiptType) === RECEIPT_TYPE.otherReceivable)
    return rows('otherReceivable', PARTY.otherCompany, companies(partyId))
  if (Number(receiptType) !== RECEIPT_TYPE.debt)
    return []
  const customer = customersOf(tenant).rows.find(({ id }) => id === partyId)
  const customers = customer ? [customer] : storesOf(tenant, partyId)
  return [
    ...rows('receivable', PARTY.customer, customers),
    ...rows('marketExpense', PARTY.customer, customers),
    ...rows('otherReceivable', PARTY.otherCompany, isChooseOther ? companies(customer?.otherCompanyId) : []),
  ].sort((a, b) => a.businessTime!.localeCompare(b.businessTime!))
}

export function placeOf({ billCatId, comegoType, comegoId = '', recepayableId }: WriteoffRow): Place {
  const books: Record<number, MoneyBook> = {
    [PARTY.customer]: billCatId === MARKET_EXPENSE ? 'marketExpense' : 'receivable',
    [PARTY.supplier]: 'rebate',
    [PARTY.otherCompany]: 'otherReceivable',
  }
  return { book: books[comegoType!], of: comegoId, item: recepayableId }
}

/** Market expenses are owed to the customer. */
export const signOf = (row: WriteoffRow) => placeOf(row).book === 'marketExpense' ? -1 : 1
