import type { Action, BillType, StoredBill } from '../../bills/billType'
import type { Caller } from '../../system/session'
import type { Tenant } from '../../system/tenants'
import type { Direction } from './money'
import { withNames } from '../../bills/headers'
import { lastSale } from '../../bills/history'
import { goodsLine, saleLine, withProfit } from '../../bills/lines'
import { payStateOf } from '../../bills/payments'
import { APPROVED } from '../../bills/states'
import { ACTION, usualActions } from '../../bills/usualActions'
import { rounded, sumOf } from '../../kit/amounts'
import { customersOf } from '../../master/customers'
import { dictText } from '../../system/dictionaries'
import { rightsOf } from '../../system/session'
import { setupOf } from '../../system/setup'

// What the bills of customers have in common: sales, returns and orders.

export const lineForCustomer: NonNullable<BillType['line']> = (tenant, wanted, customerId) => customerId
  ? saleLine(tenant, customersOf(tenant).find(customerId), wanted, lastSale(tenant, customerId, wanted.goodsId))
  : goodsLine(tenant, wanted)

/** Fees are the customer's to pay, also when he gives goods back. */
export function withSaleFigures(bill: StoredBill, tenant: Tenant, direction: Direction = 1): StoredBill {
  const saleAmount = rounded(sumOf(bill.billDetail, ({ saleAmount }) => saleAmount))
  const feeAmount = rounded(sumOf(bill.billAssist, ({ costAmount }) => costAmount))
  return {
    ...withNames(tenant, bill),
    billDetail: bill.billDetail.map(withProfit),
    saleAmount,
    feeAmount,
    receivableAmount: rounded(saleAmount + feeAmount * direction - Number(bill.eraseOddAmount || 0)),
    ...payStateOf(bill.billPayment),
    dataSourceTypeName: dictText('saling_data_source_type', bill.dataSourceType),
  }
}

const EXAMINE = 'bill:sale:examine'
const usual = usualActions<StoredBill>('bill:sale', EXAMINE)

export const settlesAtEffect = ({ tenant }: Caller) => Boolean(setupOf(tenant).allowSettleSaleEffect)

/** If the tenant wants bills approved first, only a user who may approve them can put an unapproved bill into effect. */
function mayTakeEffect({ billState }: StoredBill, { tenant, member }: Caller): boolean {
  return !setupOf(tenant).enableSaleExamine || billState === APPROVED || rightsOf(member).includes(EXAMINE)
}

export const sellingActions: Record<string, Action> = {
  ...usual,
  approve: { ...usual.approve, isOffered: (_, { tenant }) => Boolean(setupOf(tenant).enableSaleExamine) },
  active: { ...usual.active, isOffered: (bill, caller) => !settlesAtEffect(caller) && mayTakeEffect(bill, caller) },
  settleAndActivate: {
    ...usual.active,
    code: ACTION.settleAndActivate,
    name: '结算生效',
    standsFor: ACTION.active,
    hasNoPath: true,
    isOffered: (bill, caller) => settlesAtEffect(caller) && mayTakeEffect(bill, caller),
  },
  settle: { code: ACTION.settle, name: '保存结算', right: 'bill:sale:save', from: [APPROVED], isOffered: (_, caller) => !settlesAtEffect(caller) },
}
