import type { Stored } from '../../../bills/billType'
import type { MoneyBook } from '../../../ledger/ledger'
import type { CustomerName } from '../../../master/customers'
import type { Tenant } from '../../../system/tenants'
import dayjs from 'dayjs'
import { CATS } from '../../../../src/common/config/bills'
import { EFFECTIVE } from '../../../bills/states'
import { idOf, sampleNumber } from '../../../kit/make'
import { COMMON } from '../../../ledger/balances'
import { ledgerOf } from '../../../ledger/ledger'
import { opened, openingSource } from '../../../ledger/opening'
import { customerNamed } from '../../../master/customers'
import { sampleSale } from '../../sale/samples/sampleSale'

/** Has hundreds of open bills. */
export const SLOW_PAYER: CustomerName = '万家利市场部'
/** A customer who is also a supplier and one of the other companies (其他往来单位). */
export const ALL_SIDES: CustomerName = '红星批发部'

const KINDS = {
  receivable: ['TZ', 25],
  otherReceivable: ['QS', 25],
  payable: ['YF', 18],
  otherPayable: ['QF', 26],
  marketExpense: ['SC', 33],
} satisfies Partial<Record<MoneyBook, [prefix: string, billCatId: number]>>

/** Bills that were made at the desk: the app knows only what is open of them. */
function bookOpenItems(tenant: Tenant, book: keyof typeof KINDS, partyId: string, first: number, amounts: [open: number, locked?: number][]): void {
  const [prefix, billCatId] = KINDS[book]
  for (const [index, [open, locked = 0]] of amounts.entries()) {
    const billId = idOf('old debt', book, partyId, index)
    const time = dayjs().subtract(amounts.length - index + 30, 'day').format('YYYY-MM-DD 15:00:00')
    const billNo = `${prefix}${time.slice(0, 10).replaceAll('-', '')}${first + index}`
    ledgerOf(tenant).post({ billId, billNo, billCatId, time }, [...opened(book, partyId, billId, open), { book, of: partyId, item: billId, amount: -locked, holds: true }])
  }
}

/** Opens the debts that the sample receipts pay, and answers the bills among them that the app can show. */
export function sampleDebts(tenant: Tenant): Stored[] {
  const ledger = ledgerOf(tenant)
  const slow = customerNamed(tenant, SLOW_PAYER).id
  const many = Array.from({ length: tenant.name === '东桥食品批发' ? 496 : 12 }, (_, index): [number] => [sampleNumber(500, 9000, 'old debt', index) / 100])
  bookOpenItems(tenant, 'receivable', slow, 1001, [...many, [120, 50], [80, 80]])
  bookOpenItems(tenant, 'marketExpense', slow, 2001, [[60], [35.5]])

  const { id, supplierId = '', otherCompanyId = '' } = customerNamed(tenant, ALL_SIDES)
  bookOpenItems(tenant, 'receivable', id, 3001, [[860], [432.6], [1280]])
  bookOpenItems(tenant, 'payable', supplierId, 3101, [[300], [150]])
  bookOpenItems(tenant, 'otherReceivable', otherCompanyId, 3201, [[90], [240]])
  bookOpenItems(tenant, 'otherPayable', otherCompanyId, 3301, [[75], [200]])

  const opening = openingSource('debts')
  ledger.post(opening, [
    ...opened('receivable', slow, opening.billId, 1500),
    ...opened('prepaid', supplierId, COMMON, 500),
    ...opened('advance', id, COMMON, 600),
  ])

  return [200, 230].map((daysAgo, index) => sampleSale(tenant, {
    customer: SLOW_PAYER,
    remarks: `往年退货${index + 1}`,
    state: EFFECTIVE,
    daysAgo,
    goods: [['100%橙汁', 1]],
    header: { billCatId: CATS.SALE_RETURN.id, billNo: `XT${dayjs().subtract(daysAgo, 'day').format('YYYYMMDD')}7001` },
  }, index))
}
