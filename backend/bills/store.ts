import type { Row } from '../kit/records'
import type { Posting, Source } from '../ledger/ledger'
import type { Tenant } from '../system/tenants'
import type { Stored, StoredBill } from './billType'
import { now } from '../kit/dates'
import { belongingTo } from '../kit/make'
import { Records } from '../kit/records'
import { Ledger, ledgerOf } from '../ledger/ledger'
import { openMoney, openStock } from '../ledger/opening'
import { billSamples, filledBySamples, typeOf } from './registry'
import { EFFECTIVE } from './states'

interface Store {
  bills: Records<StoredBill>
  isOpened: boolean
}

const storeOf = belongingTo<Tenant, Store>(() => ({ bills: new Records<StoredBill>([]), isOpened: false }))

function newestFirst(a: Stored, b: Stored): number {
  return (b.businessTime ?? '').localeCompare(a.businessTime ?? '')
}

/** What booking a tenant's samples has led to. Good for one day only, as their dates are relative to it. */
interface Booked {
  day: string
  rows: Row[][]
  ledger: Ledger
}

/** The booked samples, by the tenant's name. The next `World` copies them: booking takes a second, copying a twentieth of it. */
const booked = new Map<string, Booked>()

function bookSamples(tenant: Tenant, { bills }: Store): void {
  openMoney(tenant)
  for (const samples of billSamples()) {
    for (const bill of samples(tenant))
      book(tenant, { updateTime: bill.createTime, ...bill })
  }
  openStock(tenant)
  bills.rows.sort(newestFirst)
}

function open(tenant: Tenant, store: Store): void {
  const day = now().slice(0, 10)
  const records: { rows: Row[] }[] = [store.bills, ...filledBySamples(tenant)]
  const known = booked.get(tenant.name)
  if (known?.day === day) {
    structuredClone(known.rows).forEach((rows, index) => records[index].rows.splice(0, Infinity, ...rows))
    ledgerOf(tenant).copy(known.ledger)
    return
  }
  bookSamples(tenant, store)
  const ledger = new Ledger()
  ledger.copy(ledgerOf(tenant))
  booked.set(tenant.name, { day, ledger, rows: structuredClone(records.map(({ rows }) => rows)) })
}

/** The bills of all types. The first call books the samples. Change a bill only through `book`. */
export function billsOf(tenant: Tenant): Records<StoredBill> {
  const store = storeOf(tenant)
  if (!store.isOpened) {
    store.isOpened = true
    open(tenant, store)
  }
  return store.bills
}

export function knownBill<B extends Stored = StoredBill>(tenant: Tenant, id?: string): B | undefined {
  return billsOf(tenant).rows.find(bill => bill.id === id) as B | undefined
}

function sourceOf({ id, billNo = '', billCatId, businessTime, createTime, remarks, handledBy, departmentId }: Stored): Source {
  return { billId: id, billNo, billCatId, time: businessTime || createTime || '', summary: remarks, handledBy, departmentId }
}

function postingsOf(tenant: Tenant, bill: StoredBill): Posting[] {
  if (bill.reverses)
    return ledgerOf(tenant).madeBy(bill.reverses).map(({ source, amount, ...posting }) => ({ ...posting, amount: -amount }))
  const { states, postings } = typeOf(bill.billCatId)
  const use = states[bill.billState] ?? 'idle'
  if (use === 'idle' || !postings)
    return []
  const all = postings(bill, tenant)
  return use === 'counts' ? all : all.filter(({ holdsWhileOpen }) => holdsWhileOpen).map(posting => ({ ...posting, holds: true }))
}

export function workedOut<B extends Stored>(tenant: Tenant, bill: B): B & StoredBill {
  return typeOf(bill.billCatId).complete({ billDetail: [], ...bill, billId: bill.id }, tenant) as B & StoredBill
}

/** Stores a bill and replaces its postings: saving twice books once, and undoing needs no code. */
export function book<B extends Stored>(tenant: Tenant, changed: B): B & StoredBill {
  const bills = billsOf(tenant)
  const ledger = ledgerOf(tenant)
  const bill = workedOut(tenant, changed)
  const before = ledger.madeBy(bill.id)
  // The new postings are worked out from the ledger, which must not hold the bill's old ones then.
  ledger.post(sourceOf(bill), [])
  try {
    ledger.post(sourceOf(bill), postingsOf(tenant, bill))
  }
  catch (failure) {
    ledger.post(before[0]?.source ?? sourceOf(bill), before)
    throw failure
  }
  const stored = bills.save(bill)
  typeOf(bill.billCatId).follow?.(stored, tenant)
  return stored as B & StoredBill
}

/** Effective bills, the newest first. */
export function effectiveBills(tenant: Tenant, ...cats: number[]): StoredBill[] {
  return billsOf(tenant).rows.filter(({ billState, billCatId }) => billState === EFFECTIVE && cats.includes(billCatId)).sort(newestFirst)
}
