import type { Tenant } from '../../system/tenants'
import type { Bill } from '@/api/bill'
import type { Supplier } from '@/api/supplier'
import dayjs from 'dayjs'
import { withNames } from '../../bills/headers'
import { purchaseLine } from '../../bills/lines'
import { rounded, sumOf } from '../../kit/amounts'
import { between, idOf, pick } from '../../kit/make'
import { fundAccountNamed } from '../../master/funds'
import { goodsOf } from '../../master/goods'
import { employeeNamed } from '../../master/staff'
import { REGULAR_SUPPLIER, supplierNamed, suppliersOf } from '../../master/suppliers'
import { warehouseNamed } from '../../master/warehouses'

const REGULAR_BILLS = 24

function purchase(tenant: Tenant, supplier: Supplier, index: number, daysAgo: number): Bill {
  const id = idOf('purchase', tenant.name, supplier.name, index)
  const buyer = employeeNamed(tenant, '吕涛')
  const time = dayjs().subtract(daysAgo, 'day').startOf('day').add(9, 'hour')
  const warehouseId = warehouseNamed(tenant, '主仓库').id
  const billDetail = goodsOf(tenant).rows.filter(({ brandId, baseWholesalePrice }) => baseWholesalePrice && supplier.supplierBrandIds?.includes(brandId)).map((goods, line) => ({
    ...purchaseLine(tenant, {
      id: idOf('line', id, line),
      goodsId: goods.id,
      warehouseId,
      unitType: goods.unitList.at(-1)!.unitType,
      unitQuantity: between(5, 60, 'quantity', id, line),
      recordType: pick([0, 0, 0, 1, 2] as const, 'kind', id, line),
    }),
    manufactureDate: goods.isEnableExpiration ? time.subtract(10, 'day').format('YYYY-MM-DD') : undefined,
  }))
  const amount = rounded(sumOf(billDetail, ({ purchaseAmount }) => purchaseAmount))
  const bank = fundAccountNamed(tenant, '基本户')
  return withNames(tenant, {
    id,
    billNo: `CG${time.format('YYYYMMDD')}${supplier.code.slice(1)}${String(index + 1).padStart(2, '0')}`,
    billCatId: 18,
    billState: 3,
    businessTime: time.format('YYYY-MM-DD HH:mm:ss'),
    createTime: time.format('YYYY-MM-DD HH:mm:ss'),
    supplierId: supplier.id,
    handledBy: buyer.id,
    departmentId: buyer.departmentId,
    warehouseId,
    dataSourceType: 20,
    eraseOddAmount: 0,
    billDetail,
    billAssist: [],
    billPayment: index % 2
      ? [{ id: idOf('payment', id), billId: id, paymentType: 0, paymentAmount: amount, fundAccountId: bank.id, fundAccountName: bank.name }]
      : [{ id: idOf('payment', id), billId: id, paymentType: 1, paymentAmount: amount }],
  })
}

export function samplePurchases(tenant: Tenant): Bill[] {
  const regular = supplierNamed(tenant, REGULAR_SUPPLIER)
  const others = suppliersOf(tenant).rows.filter(supplier => supplier !== regular && supplier.supplierBrandIds?.length)
  return [
    ...Array.from({ length: REGULAR_BILLS }, (_, index) => purchase(tenant, regular, index, index + 1)),
    ...others.flatMap(supplier => [0, 1].map(index => purchase(tenant, supplier, index, between(1, 50, 'day', supplier.name, index)))),
  ]
}
