import type { Trade } from '../trade/types'
import type { Versions } from './versions'
import type { BatchQuantity, Bill, Line, Num, PaymentLine } from '@/api/bill'
import { cloneDeep, get, set } from 'es-toolkit/compat'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { getOffsetBillList } from '@/api/offsetBill'
import { CATS } from '@/common/config/bills'
import { contentOf } from '@/common/utils/content'
import { advances } from '@/pages/collection/advance'
import { transfers } from '@/pages/dispatch/constants'
import { fees } from '@/pages/fee/fee'
import { paymentsOf } from '@/pages/fee/payments'
import { counts } from '@/pages/inventoryCheck/constants'
import { isWhole, saveModel } from '@/pages/inventoryCheck/count'
import { profitLosses } from '@/pages/inventoryProfitLoss/constants'
import { saveBody as saveProfitLoss } from '@/pages/inventoryProfitLoss/saveBody'
import { receipts } from '@/pages/receipt/receipt'
import { createApp } from '../../../backend/app'
import { idOf } from '../../../backend/kit/make'
import { Client } from '../../../backend/testing/client'
import { answeredBy, device } from '../../../tests/support/uni'
import { versionsOf as moneyVersionsOf } from '../kinds/money/versions'
import { purchase } from '../kinds/purchase/trade'
import { purchaseReturn } from '../kinds/purchaseReturn/trade'
import { sale } from '../kinds/sale/trade'
import { saleOrder } from '../kinds/saleOrder/trade'
import { saleReturn } from '../kinds/saleReturn/trade'
import { ON_ACCOUNT } from '../kinds/selling/debt'
import { fillBatch } from '../line-editor/rules'
import { figure } from '../lines/calculation'
import { withDebt } from '../settlement/rules/debt'
import { versionsOf } from '../trade/versions'
import { STATES } from './actions'
import { contentOfBill, isSameBill } from './versions'

vi.mock('@dcloudio/uni-app', async () => (await import('../../../tests/support/page-hooks')).pageHooks)

interface Stored { id: string, billState: number }
interface Row { id: string, billId?: string, billCatId: number, billState: number, receiptType?: number }

const KINDS = [
  ...[sale, saleReturn, saleOrder, purchase, purchaseReturn].map(versionsOf),
  ...[receipts, advances, fees].map(type => moneyVersionsOf(type as typeof receipts)),
  transfers,
  counts,
  profitLosses,
] as unknown as Versions<Stored>[]

/** Fields that the test skips, as nobody types them: an order is sent back with all that the server has told of its goods and customer. */
const TOLD = /\.(?:name|code|goodsSpecs|brandId|isMultiflavor|isEnableExpiration|barcode|unitCost\w+|saleSpecialName|saleIconPath|isJudge\w+|isCompare\w+|sortValue)$|^(?:isChainCustomers|isWarehouseMulti|shippedBefore)$/

let client: Client
beforeAll(async () => {
  client = await new Client(createApp()).logIn('王建国')
}, 60_000)
beforeEach(() => void (device.onRequest = answeredBy(client)))

/** The paths of all fields in a bill. Of each list only the first entry counts, as the others are like it. */
function partsOf(value: unknown, path: string[] = []): string[][] {
  const parts = typeof value === 'object' && value !== null ? Object.entries(Array.isArray(value) ? value.slice(0, 1) : value) : []
  return parts.flatMap(([name, field]) => [[...path, name], ...partsOf(field, [...path, name])])
}

function another(value: unknown): unknown {
  if (typeof value === 'object' && value !== null)
    return Array.isArray(value) ? [] : {}
  if (typeof value === 'boolean')
    return !value
  const isFigure = value !== '' && value !== null && Number.isFinite(Number(value))
  return typeof value === 'number' ? value + 1 : isFigure ? String(Number(value) + 1) : `${value ?? ''}7`
}

async function openBills({ cat }: Versions<Stored>): Promise<Row[]> {
  // The list of sales has the returns, too.
  const { baseUrl } = cat === CATS.SALE_RETURN ? CATS.SALE : cat
  const { records } = await client.get<{ records: Row[] }>(`${baseUrl}/list/page`, { data: { billCatIds: [String(cat.id)] }, page: { current: 1, size: 50 } })
  const open = records.filter(({ billState, billCatId }) => billState === STATES.SAVED.code && Number(billCatId ?? cat.id) === cat.id)
  expect(open.length).toBeGreaterThan(0)
  return open
}

const save = ({ cat }: Versions<Stored>, body: object) => client.ask(`${cat.baseUrl}/save?tradeActionKind=20&ignoreError=true`, body)

it.each(KINDS.map(versions => [`${versions.cat.name} (${versions.cat.code})`, versions] as const))('each change that a save would bring to the server is noticed: %s', async (_, versions) => {
  const body = versions.cat === CATS.SALE_ORDER ? saleOrder.body as unknown as typeof versions.body : versions.body
  const open = await openBills(versions)
  const read = async ({ id, billId = id }: Row) => (await versions.read(billId))!
  const missed = new Set<string>()
  for (const row of open.slice(0, 2)) {
    const stored = await read(row)
    expect(isSameBill(versions, stored, cloneDeep(stored))).toBe(true)
    for (const part of partsOf(stored).filter(path => !TOLD.test(path.join('.')))) {
      const typed = set(cloneDeep(stored), part, another(get(stored, part)))
      if (contentOf(body(typed)) === contentOf(body(stored)) || !isSameBill(versions, stored, typed))
        continue
      await save(versions, { ...typed, ...body(typed) })
      if (contentOf(get(await read(row), part)) === contentOf(get(typed, part)))
        missed.add(part.join('.'))
      await save(versions, { ...stored, ...body(stored) })
    }
  }
  expect([...missed]).toEqual([])
}, 60_000)

const CASH = { fundAccountId: idOf('fund account', '东桥食品批发', '总部现金'), fundAccountName: '总部现金' }
const BOSS = { employeeId: idOf('employee', '东桥食品批发', '王建国'), employeeName: '王建国' }
const COMPANY = { otherCompanyId: idOf('other company', '东桥食品批发', '顺路物流'), otherCompanyName: '顺路物流' }

const header = { remarks: ' 门口，\n先打电话 ', attachments: '1,2' }
const cash = (paymentAmount: Num): PaymentLine => ({ paymentType: 0, paymentAmount, ...CASH })

/** A payment of two yuan out of what we owe the customer for his advertising. The line has no id yet. */
async function marketExpense({ customerId: comegoId = '' }: Bill): Promise<PaymentLine[]> {
  const rows = await getOffsetBillList({ billId: '', billCatEnum: CATS.SALE.id, comegoId, comegoType: 1, offsetKind: 4 })
  const { recepayableId, billNo } = rows?.find(({ offsetAbleAmount }) => offsetAbleAmount > 2) ?? {}
  return recepayableId ? [{ id: '', paymentType: 4, paymentAmount: 2, offsetAmount: 2, billNo, marketExpensesId: recepayableId }] : []
}

/** Adds a gift, a fee, an odd amount and several payments, with the rest on account. The lines have old stock figures. */
function sold(trade: Trade, bill: Bill, payments: PaymentLine[]): Bill {
  const lines = bill.billDetail.map(line => ({ ...line, bookStockQty: 1, availableStockQtyAssist: '1瓶' }))
  const gift = { ...lines[0], id: '1', parentId: lines[0].id, saleSpecialCode: '2', isAmountClearing: true, saleAmount: 0, isGift: true, receivedAmount: 0 }
  const typed: Bill = { ...bill, ...header, eraseOddAmount: '0.50', billDetail: [...lines, gift], billAssist: [{ assistType: 3, costItem: '装卸', costAmount: '12.50' }] }
  return { ...typed, billPayment: withDebt(payments, trade.amounts(typed).due, ON_ACCOUNT) }
}

/** One case of the test below: `enter` fills in all that a user can enter on an opened bill, and `sent` is what a save sends of it. */
function entering<B extends object>(name: string, versions: Versions<B>, sent: (bill: B) => object, enter: (bill: B) => B | Promise<B>) {
  return [name, versions, sent, enter] as unknown as [string, Versions<Stored>, (bill: Stored) => object, (bill: Stored) => Promise<Stored>]
}

it.each([
  entering('a sale', versionsOf(sale), sale.body, async bill => sold(sale, bill, [cash(1), { paymentType: 1, paymentAmount: 1, ...BOSS }, ...await marketExpense(bill)])),
  entering('a return', versionsOf(saleReturn), saleReturn.body, bill => sold(saleReturn, bill, [cash(1)])),
  entering('an order', versionsOf(saleOrder), saleOrder.body, async bill => sold(saleOrder, bill, [cash(1), ...await marketExpense(bill)])),
  entering('a purchase', versionsOf(purchase), purchase.body, (bill): Bill =>
    ({ ...bill, ...header, eraseOddAmount: '0.50', freight: '10.00', billAssist: [{ assistType: 0, amount: 10, isOweMoney: false, ...CASH }], billPayment: [cash(1)] })),
  entering('a purchase return', versionsOf(purchaseReturn), purchaseReturn.body, bill => ({ ...bill, ...header, eraseOddAmount: '0.50', billPayment: [cash(1)] })),
  entering('a receipt', moneyVersionsOf(receipts), receipts.body, bill =>
    ({ ...bill, ...header, eraseOddAmount: 0.5, payments: { fundAccounts: [cash(figure(bill.receivableAmount) - 0.5)] }, receiptAmount: figure(bill.receivableAmount) })),
  entering('an advance', moneyVersionsOf(advances), advances.body, bill => ({ ...bill, ...header, payments: [cash('100.00')] })),
  entering('a fee', moneyVersionsOf(fees), fees.body, bill =>
    ({ ...bill, ...header, payments: paymentsOf([{ paymentType: 2, paymentAmount: 1, ...COMPANY }, cash(figure(bill.reimburseAmount) - 1)]) })),
  entering('a transfer', transfers, transfers.body, bill => ({ ...bill, ...header })),
  entering('a count', counts, bill => saveModel(bill, bill.billDetail.map(({ id }) => id)), bill =>
    ({ ...bill, ...header, isAll: String(!isWhole(bill)), takingNotBillDetail: undefined })),
  entering('a profit/loss bill', profitLosses, saveProfitLoss, bill => ({ ...bill, ...header })),
])('%s with all that can be on it is the same when it comes back', async (_, versions, sent, enter) => {
  const row = (await openBills(versions)).find(({ receiptType = 0 }) => !receiptType)!
  const typed = await enter((await versions.read(row.billId ?? row.id))!)
  expect((await save(versions, sent(typed))).message).toBe('')
  expect(isSameBill(versions, (await versions.read(typed.id))!, typed)).toBe(true)
})

it.each([
  ['a purchase', versionsOf(purchase) as unknown as Versions<{ billDetail: Line[] }>],
  ['a profit/loss bill', profitLosses as unknown as Versions<{ billDetail: Line[] }>],
  ['a transfer', transfers as unknown as Versions<{ billDetail: Line[] }>],
])('%s is another one with other batches, and not for what the server notes on them', (_, versions) => {
  const batch = { id: 'b', manufactureDate: '2024-01-01', quantity: 12, quantitySmall: 12 }
  const withBatches = (billManufactureDate?: BatchQuantity[]) => ({ billDetail: [{ id: '1', quantity: 12, ...billManufactureDate && { billManufactureDate } } as Line] })
  const stored = withBatches([batch])
  const typedAgain = cloneDeep(stored)
  fillBatch(typedAgain.billDetail[0], { comesIn: () => true })
  expect(contentOfBill(versions, typedAgain)).toBe(contentOfBill(versions, stored))
  for (const other of [{ manufactureDate: '2024-02-01' }, { quantity: 7 }])
    expect(isSameBill(versions, stored, withBatches([{ ...batch, ...other }]))).toBe(false)
  // A bill that names no batches leaves them to the server, so they are no difference.
  expect(isSameBill(versions, stored, withBatches())).toBe(true)
})

it('what comes along with goods needs a new bill only together with others', () => {
  const [beer, crates] = [{ id: 'beer' }, { id: 'crates', associatedFlag: true }] as Line[]
  const added = (...billDetail: Line[]) => versionsOf(sale).added({ billDetail: [beer, crates] } as Bill, { billDetail } as Bill)?.bill.billDetail
  const askedForAgain = { ...crates, id: 'asked for again' }
  expect(added(beer, askedForAgain)).toBeUndefined()
  expect(added(beer, { ...beer, id: 'more' }, askedForAgain)).toMatchObject([{ id: 'more' }, askedForAgain])
})
