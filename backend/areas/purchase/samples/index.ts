import type { StoredBill } from '../../../bills/billType'
import type { Tenant } from '../../../system/tenants'
import type { Supplier } from '@/api/supplier'
import { CATS } from '../../../../src/common/config/bills'
import { idOf, sampleNumber, sampleOf } from '../../../kit/make'
import { balanceOf, COMMON } from '../../../ledger/balances'
import { ledgerOf } from '../../../ledger/ledger'
import { opened, openingSource } from '../../../ledger/opening'
import { fundAccountNamed } from '../../../master/funds'
import { REGULAR_SUPPLIER, supplierNamed, suppliersOf } from '../../../master/suppliers'
import { FROM_ACCOUNT, STAYS_OWED } from '../payments'
import { notableBills } from './notable'
import { sampleOrders } from './orders'
import { goodsFrom, sampleBill } from './sampleBill'

const REGULAR_BILLS = 24

/** Suppliers with, without and with a negative prepayment. */
function settlePrepayments(tenant: Tenant): void {
  const wanted = [[REGULAR_SUPPLIER, 50_000], ['晨露乳业', 0], ['蜜语果汁厂', -200]] as const
  ledgerOf(tenant).post(openingSource('prepayments'), wanted.flatMap(([name, amount]) => {
    const { id } = supplierNamed(tenant, name)
    return opened('prepaid', id, COMMON, amount - balanceOf(tenant, 'prepaid', id, COMMON))
  }))
}

/** Every other purchase of a supplier is paid. */
function plainPurchase(tenant: Tenant, supplier: Supplier, index: number, daysAgo: number): StoredBill {
  const id = idOf('purchase', tenant.name, supplier.name, index)
  const bill = sampleBill(tenant, {
    cat: CATS.PURCHASE,
    supplier,
    index,
    daysAgo,
    goods: goodsFrom(tenant, supplier).map((goods, line) => [goods, sampleNumber(5, 60, 'quantity', id, line), { recordType: sampleOf([0, 0, 0, 1, 2] as const, 'kind', id, line) }]),
  })
  const bank = fundAccountNamed(tenant, '基本户')
  const way = index % 2 ? { paymentType: FROM_ACCOUNT, fundAccountId: bank.id, fundAccountName: bank.name } : { paymentType: STAYS_OWED }
  return { ...bill, billPayment: [{ id: idOf('payment', id), billId: id, paymentAmount: bill.payableAmount ?? 0, ...way }] }
}

export function* samplePurchases(tenant: Tenant): Iterable<StoredBill> {
  settlePrepayments(tenant)
  const regular = supplierNamed(tenant, REGULAR_SUPPLIER)
  const others = suppliersOf(tenant).rows.filter(supplier => supplier !== regular && goodsFrom(tenant, supplier).length)
  yield* Array.from({ length: REGULAR_BILLS }, (_, index) => plainPurchase(tenant, regular, index, index + 1))
  yield* others.flatMap(supplier => [0, 1].map(index => plainPurchase(tenant, supplier, index, sampleNumber(1, 50, 'day', supplier.name, index))))
  yield* sampleOrders(tenant)
  yield* notableBills(tenant)
}
