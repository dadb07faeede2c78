import type { Caller, Session } from '../../system/session'
import type { StoredFee } from './fee'
import type { OpenRow } from './openBills'
import type { BalanceQuery } from '@/api/bill'
import type { WriteoffQuery } from '@/api/receipt'
import { omit } from 'es-toolkit'
import { Hono } from 'hono'
import { CATS } from '../../../src/common/config/bills'
import { newBill } from '../../bills/save'
import { knownBill } from '../../bills/store'
import { ACTION } from '../../bills/usualActions'
import { shownHeader } from '../../bills/view'
import { isWithin } from '../../kit/dates'
import { answer, bodyOf, Refusal } from '../../kit/envelope'
import { containedIn } from '../../kit/records'
import { advanceOf, prepaidOf } from '../../ledger/balances'
import { spread } from '../../ledger/spread'
import { customersOf } from '../../master/customers'
import { employeesOf } from '../../master/staff'
import { setupOf } from '../../system/setup'
import { advance } from './advance'
import { fee } from './fee'
import { openBills, signOf } from './openBills'
import { receipt, withKnownBills } from './receipt'
import { saveWhole, signedRoutes } from './trail'

/** On a visit a salesman collects only his own bills and those of nobody, unless the tenant shows him all. */
function isSeenBy({ tenant, member }: Caller, { isEnableViewOtherSalemanDebt }: WriteoffQuery): (row: OpenRow) => boolean {
  if (isEnableViewOtherSalemanDebt || member.role !== 'salesman' || setupOf(tenant).isEnableViewOtherSalemanDebt)
    return () => true
  const own = employeesOf(tenant).rows.find(({ name }) => name === member.user.name)
  return ({ handledBy }) => !handledBy || handledBy === own?.id
}

const isNamed = containedIn<OpenRow>('billNo', 'billCatName', 'comegoName', 'summary')

function allocated(rows: OpenRow[], { assignAmount, automaticAssignOrder = '1' }: WriteoffQuery): OpenRow[] {
  const items = rows.map(row => ({ offsetAbleAmount: signOf(row) * row.writeoffAbleAmount }))
  return spread(items, Number(assignAmount), automaticAssignOrder)
    .map(({ offsetAmount }, index) => ({ ...rows[index], writeoffAmount: signOf(rows[index]) * offsetAmount }))
}

export const moneyRoutes = new Hono<Session>()
  // Without a handler: the app itself fills in who collects.
  .post('/bill/receipt/create', c =>
    answer(c, omit(shownHeader(c, newBill(c, CATS.RECEIPT)), ['handledBy', 'handledName', 'departmentId', 'departmentName'])))
  .route('/', signedRoutes(receipt, withKnownBills))
  .route('/', signedRoutes(advance))
  .route('/', signedRoutes(fee))

  .post('/bill/receipt/query/writeoff/bill', async (c) => {
    const query = await bodyOf<WriteoffQuery>(c)
    const { finReceiptPaymentType: receiptType, comegoId: partyId, keywords = '', isNotViewBalanceZero } = query
    const rows = openBills(c.var.tenant, { ...query, receiptType, partyId })
      .filter(isSeenBy(c.var, query))
      .filter(row => isNamed(row, keywords, {}) && isWithin(row.businessTime ?? '', query))
      .filter(({ writeoffAbleAmount }) => writeoffAbleAmount || !isNotViewBalanceZero)
    return answer(c, query.isAutomaticAssign ? allocated(rows, query) : rows)
  })

  // Only suppliers get prepayments: a customer who is also a supplier is looked up as that supplier.
  .post('/bill/receipt/query/advance/balance/lock/bill', async (c) => {
    const { tenant } = c.var
    const { billId, comegoId } = await bodyOf<BalanceQuery>(c)
    const supplierId = customersOf(tenant).rows.find(({ id }) => id === comegoId)?.supplierId ?? comegoId
    return answer(c, { ...advanceOf(tenant, comegoId, billId), ...prepaidOf(tenant, supplierId, billId) })
  })

  .post('/bill/fee/expense/save/payment', async (c) => {
    const { id, payments } = await bodyOf<Partial<StoredFee>>(c)
    const known = knownBill<StoredFee>(c.var.tenant, id)
    if (!known)
      throw new Refusal('记录不存在或已被删除')
    const settled: StoredFee = { ...known, payments }
    saveWhole(c, CATS.FEE_EXPENSE, settled, ACTION.active)
    return answer(c)
  })
