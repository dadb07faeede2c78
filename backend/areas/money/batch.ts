import type { Context } from 'hono'
import type { Session } from '../../system/session'
import type { Tenant } from '../../system/tenants'
import type { StoredReceipt } from './receipt'
import type { BatchBill, BatchBillQuery, BatchReceipt, BatchResult } from '@/api/receiptBatch'
import { groupBy } from 'es-toolkit'
import { Hono } from 'hono'
import { CATS } from '../../../src/common/config/bills'
import { checkBill } from '../../bills/checks'
import { requireGrant } from '../../bills/grants'
import { newBill } from '../../bills/save'
import { EFFECTIVE } from '../../bills/states'
import { billsOf, workedOut } from '../../bills/store'
import { ACTION } from '../../bills/usualActions'
import { rounded, sumOf } from '../../kit/amounts'
import { isWithin } from '../../kit/dates'
import { answer, bodyOf, Refusal } from '../../kit/envelope'
import { among, containedIn, equalTo, Records } from '../../kit/records'
import { ledgerOf } from '../../ledger/ledger'
import { customersOf } from '../../master/customers'
import { filedUnder } from '../../master/kinds'
import { employeesOf } from '../../master/staff'
import { INTO_ACCOUNT } from '../sale/money'
import { PARTY, RECEIPT_TYPE, rowsIn } from './openBills'
import { withKnownBills } from './receipt'
import { saveWhole } from './trail'

type Row = BatchBill & { id: string, departmentId?: string, summary?: string }

/** The open bills of all customers. */
function receivables(tenant: Tenant): Row[] {
  const names = new Map(employeesOf(tenant).rows.map(({ id, name }) => [id, name]))
  return customersOf(tenant).rows.flatMap(customer => rowsIn(tenant, 'receivable', PARTY.customer, customer)).map(row => ({
    ...row,
    id: row.recepayableId,
    handledName: names.get(row.handledBy ?? ''),
    isPossibleRecepayment: Boolean(row.writeoffAbleAmount),
    tipMsg: row.writeoffAbleAmount ? undefined : '单据金额已被其他收款单锁定',
  }))
}

/** The `billSettleMode` of an open bill: 0 while nothing is paid, 1 once a part is. */
function settleModeOf(tenant: Tenant, { comegoId = '', recepayableId }: Row): number {
  return ledgerOf(tenant).entries({ book: 'receivable', of: comegoId, item: recepayableId }).filter(({ holds }) => !holds).length > 1 ? 1 : 0
}

function filtered(tenant: Tenant, { orders, ...data }: BatchBillQuery): Row[] {
  const rows = new Records(receivables(tenant), {
    filters: {
      keywords: containedIn('billNo', 'comegoName', 'handledName', 'summary'),
      dateRangeKind: ({ businessTime = '' }, _, range) => isWithin(businessTime, range),
      billCatIds: equalTo('billCatId'),
      customerIds: equalTo('comegoId'),
      handledIds: equalTo('handledBy'),
      departmentIds: filedUnder(tenant, 'department', 'departmentId'),
      writeoffAbleBeginAmount: ({ writeoffAbleAmount }, least) => writeoffAbleAmount >= Number(least),
      writeoffAbleEndAmount: ({ writeoffAbleAmount }, most) => writeoffAbleAmount <= Number(most),
      billSettleModes: (row, wanted) => among(wanted, settleModeOf(tenant, row)),
      isNotViewBalanceZero: ({ writeoffAbleAmount }, isWanted) => !isWanted || Boolean(writeoffAbleAmount),
    },
    sorts: { businessTime: row => row.businessTime, comegoName: row => row.comegoName, handledName: row => row.handledName },
  })
  return rows.page({ data, page: { size: Number.MAX_SAFE_INTEGER, orders } }).records
}

/** One entry for each number. `tipMsg` names the bill, because the app's list of scan results shows nothing else. */
function byNumbers(tenant: Tenant, { billNos = [], billCatIds }: BatchBillQuery): Partial<BatchBill>[] {
  const open = receivables(tenant)
  return billNos.map((billNo) => {
    const isMeant = (bill: { billNo?: string, billCatId: number }) => bill.billNo === billNo && (!billCatIds?.length || among(billCatIds, bill.billCatId))
    const row = open.find(isMeant)
    if (row)
      return { ...row, tipMsg: `【${billNo}】${row.tipMsg ?? '可以收款'}` }
    const bill = billsOf(tenant).rows.find(isMeant)
    const reason = bill ? (bill.billState === EFFECTIVE ? '单据已结清' : '单据未生效') : '单据不存在'
    const tipMsg = `【${billNo}】${reason}`
    return { billNo, billId: bill?.id, billCatId: bill?.billCatId, comegoName: bill?.customerName, writeoffAbleAmount: 0, isPossibleRecepayment: false, tipMsg }
  })
}

type Sent = BatchReceipt['recepayableBills']

/** One receipt of a batch, checked but not stored yet. */
function receiptFor(c: Context<Session>, { id: batchId, payment }: BatchReceipt, bills: Sent, kind: number): Partial<StoredReceipt> {
  const { tenant } = c.var
  const created = newBill(c, CATS.RECEIPT)
  requireGrant(c.var, created, kind)
  const [{ comegoId: customerId, handledId }] = bills
  const handler = employeesOf(tenant).rows.find(({ id }) => id === handledId)
  const lines = [{ ...payment, paymentAmount: rounded(sumOf(bills, ({ writeoffAmount }) => writeoffAmount)) }]
  const receipt = withKnownBills(tenant, {
    ...created,
    ...handler && { handledBy: handler.id, departmentId: handler.departmentId },
    batchId,
    receiptType: RECEIPT_TYPE.debt,
    customerId,
    summary: `批量收款${lines[0].paymentAmount}`,
    writeoffs: bills as BatchBill[],
    payments: Number(payment.paymentType) === INTO_ACCOUNT ? { fundAccounts: lines } : { handlerCollections: lines },
  })
  checkBill(tenant, workedOut(tenant, { ...created, ...receipt }), { ignoreError: false })
  return receipt
}

function receive(c: Context<Session>, batch: BatchReceipt): BatchResult {
  const { id, isActive, recepayableBills: bills = [], payment } = batch
  const made = () => (billsOf(c.var.tenant).rows as StoredReceipt[]).filter(({ batchId }) => batchId === id).map(({ billNo }) => billNo).reverse()
  if (!id || !bills.length || new Set(bills.map(({ billId }) => billId)).size < bills.length)
    throw new Refusal('请选择收款单据，每张单据只能选择一次')
  if (made().length)
    return { handleFlag: true, handleMsg: made().join('、') }
  if (rounded(payment?.paymentAmount) !== rounded(sumOf(bills, ({ writeoffAmount }) => writeoffAmount)))
    throw new Refusal('收款金额与所选单据的合计不一致')

  const kind = isActive ? ACTION.active : ACTION.save
  const reasons: string[] = []
  const receipts = Object.values(groupBy(bills, ({ comegoId, handledId }) => `${comegoId}/${handledId}`)).flatMap((own) => {
    try {
      return receiptFor(c, batch, own, kind)
    }
    catch (failure) {
      if (!(failure instanceof Refusal))
        throw failure
      reasons.push(failure.message)
      return []
    }
  })
  if (reasons.length)
    return { handleFlag: false, data: [...new Set(reasons)].map(handleMsg => ({ handleMsg })) }
  receipts.forEach(receipt => saveWhole(c, CATS.RECEIPT, receipt, kind))
  return { handleFlag: true, handleMsg: made().join('、') }
}

/** Many bills paid in one way: all of them, or none. */
export const batch = new Hono<Session>()
  .post('/bill/sale/query/batch/recepayment/bill', async (c) => {
    const query = await bodyOf<BatchBillQuery>(c)
    return answer(c, (query.billNos ? byNumbers : filtered)(c.var.tenant, query))
  })
  .post('/bill/receipt/batch/recepayment', async c => answer(c, receive(c, await bodyOf<BatchReceipt>(c))))
