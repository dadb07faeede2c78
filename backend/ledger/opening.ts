import type { Tenant } from '../system/tenants'
import type { MoneyBook, Posting, Source } from './ledger'
import dayjs from 'dayjs'
import { rounded } from '../kit/amounts'
import { idOf, sampleNumber, sampleOf } from '../kit/make'
import { customersOf, REGULAR_CUSTOMER } from '../master/customers'
import { fundAccountNamed } from '../master/funds'
import { goodsOf } from '../master/goods'
import { sampleStock } from '../master/sampleStock'
import { otherCompaniesOf, REGULAR_SUPPLIER, suppliersOf } from '../master/suppliers'
import { warehousesOf } from '../master/warehouses'
import { COMMON, OFFSET_BOOKS } from './balances'
import { ledgerOf } from './ledger'

export const OPENING_BALANCE = 253
const OWED_BY_US: MoneyBook[] = ['payable', 'otherPayable', 'marketExpense', 'advance']

export function openingSource(name: string): Source {
  const time = dayjs().subtract(2, 'year').format('YYYY-01-01 00:00:00')
  return { billId: idOf('opening', name), billNo: '期初', billCatId: OPENING_BALANCE, time }
}

/** Money that was there before any bill. It is no income, so its counter-posting stands under `opening`, not under an item of income. */
export function opened(book: MoneyBook, of: string, item: string | undefined, amount: number): Posting[] {
  return [{ book, of, item, amount }, { book: 'result', of: 'opening', amount: OWED_BY_US.includes(book) ? -amount : amount }]
}

const offsetKinds: Record<number, { prefix: string, billCatId: number, summaries: string[] }> = {
  1: { prefix: 'QS', billCatId: 25, summaries: ['代垫运费', '货损赔偿', ''] },
  2: { prefix: 'YF', billCatId: 18, summaries: ['采购货款', ''] },
  3: { prefix: 'QF', billCatId: 26, summaries: ['运费', '装卸费', ''] },
  4: { prefix: 'SC', billCatId: 33, summaries: ['堆头陈列费', '进店费', '节日促销费', ''] },
  5: { prefix: 'FL', billCatId: 32, summaries: ['季度返利', '年终返利', '促销补贴'] },
}

/** The first is locked in part, the second wholly, the third is negative; most parties have nothing open. */
function bookOpenItems(tenant: Tenant, partyId: string, kind: number, isRegular: boolean): void {
  const { prefix, billCatId, summaries } = offsetKinds[kind]
  const book = OFFSET_BOOKS[kind]
  const count = isRegular ? 12 : sampleOf([0, 0, 4, 7], 'open items', partyId, kind)
  for (let index = 0; index < count; index++) {
    const names = ['open item', tenant.name, partyId, kind, index]
    const billId = idOf(...names)
    const time = dayjs().subtract((count - index) * 9, 'day').format('YYYY-MM-DD 09:30:00')
    const billNo = `${prefix}${time.slice(0, 10).replaceAll('-', '')}${String(index + 1).padStart(4, '0')}`
    const worth = sampleNumber(500, 12_000, ...names) / 100
    const [balance, locked] = [[rounded(worth + 20), 20], [worth, worth], [rounded(-worth / 4), 0]][index] ?? [worth, 0]
    ledgerOf(tenant).post({ billId, billNo, billCatId, time, summary: sampleOf(summaries, 'summary', ...names) }, [
      ...opened(book, partyId, billId, balance),
      { book, of: partyId, item: billId, amount: -locked, holds: true },
    ])
  }
}

/** What was open with the parties before the first sample bill. */
export function openMoney(tenant: Tenant): void {
  const customers = customersOf(tenant).rows
  const suppliers = suppliersOf(tenant).rows
  ledgerOf(tenant).post(openingSource('advances'), [
    ...customers.flatMap(({ id, commonAdvanceReceiptsBalance = 0 }) => opened('advance', id, COMMON, commonAdvanceReceiptsBalance)),
    ...suppliers.flatMap(({ id }) => opened('prepaid', id, COMMON, sampleNumber(0, 5, 'prepaid', id) * 1000)),
  ])
  ledgerOf(tenant).post(openingSource('funds'), opened('fund', fundAccountNamed(tenant, '基本户').id, undefined, 300_000))
  for (const { id, name } of customers)
    bookOpenItems(tenant, id, 4, name === REGULAR_CUSTOMER)
  for (const { id, name } of suppliers)
    [2, 5].forEach(kind => bookOpenItems(tenant, id, kind, name === REGULAR_SUPPLIER))
  for (const [index, { id }] of otherCompaniesOf(tenant).rows.entries())
    [1, 3].forEach(kind => bookOpenItems(tenant, id, kind, index === 0))
}

/** Makes up the difference to the sample stock, so that more sample bills don't change what lies there today. */
export function openStock(tenant: Tenant): void {
  const ledger = ledgerOf(tenant)
  const postings = warehousesOf(tenant).rows.flatMap(({ id: of }) => goodsOf(tenant).rows.flatMap((goods): Posting[] => {
    const place = { book: 'stock', of, item: goods.id } as const
    const { quantity, batches } = sampleStock(tenant, goods, of)
    const missing = new Map<string | undefined, number>(batches.length
      ? batches.map(({ manufactureDate, quantity }) => [manufactureDate, quantity])
      : [[undefined, quantity]])
    for (const { batch, amount } of ledger.entries(place).filter(({ holds }) => !holds))
      missing.set(batch, rounded((missing.get(batch) ?? 0) - amount, 3))
    return [...missing].map(([batch, amount]) => ({ ...place, batch, amount }))
  }))
  ledger.post(openingSource('stock'), postings)
}
