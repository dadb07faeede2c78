import type { StoredBill } from '../../../bills/billType'
import type { GoodsItem } from '../../../master/goods'
import type { Tenant } from '../../../system/tenants'
import type { Line, WantedLine } from '@/api/bill'
import type { Supplier } from '@/api/supplier'
import type { BillCat } from '@/common/config/bills'
import dayjs from 'dayjs'
import { typeOf } from '../../../bills/registry'
import { EFFECTIVE } from '../../../bills/states'
import { rounded } from '../../../kit/amounts'
import { idOf } from '../../../kit/make'
import { goodsOf } from '../../../master/goods'
import { kindNamed } from '../../../master/kinds'
import { employeeNamed } from '../../../master/staff'
import { warehouseNamed } from '../../../master/warehouses'
import { boughtLine, GIFT, REBATE, withPurchaseFigures } from '../figures'

/** The quantity is in the biggest unit, unless the changes name another. A gift belongs to the line before it. */
export type BoughtGoods = [goods: GoodsItem, quantity: number, changes?: Partial<WantedLine>]

interface Sample {
  cat: BillCat
  supplier: Supplier
  /** Tells the bills of one category and supplier apart. */
  index: number
  daysAgo?: number
  goods: BoughtGoods[]
  header?: Partial<StoredBill>
}

export function goodsNamed(tenant: Tenant, name: string): GoodsItem {
  return goodsOf(tenant).rows.find(goods => goods.name === name)!
}

/** What can be bought: goods with a price, and of those that come in flavours only the flavours. */
export function goodsFrom(tenant: Tenant, supplier?: Supplier): GoodsItem[] {
  return goodsOf(tenant).rows.filter(({ brandId, baseWholesalePrice, isNewcomer, isMultiflavor }) =>
    baseWholesalePrice && !isNewcomer && !isMultiflavor && (!supplier || supplier.supplierBrandIds?.includes(brandId)))
}

function lineOf(tenant: Tenant, billId: string, time: dayjs.Dayjs, [goods, unitQuantity, changes]: BoughtGoods, place: number): Line {
  const wanted = {
    id: idOf('line', billId, place),
    goodsId: goods.id,
    warehouseId: warehouseNamed(tenant, '主仓库').id,
    unitType: goods.unitList.at(-1)!.unitType,
    unitQuantity,
    ...changes,
  }
  const rebate = wanted.recordType === REBATE && {
    rebateAmount: rounded(Number(boughtLine(tenant, wanted).unitAmount) * 0.4),
    belongToMonth: time.format('YYYY-MM'),
    incomeExpenditureCode: kindNamed(tenant, 'financeIncomeExpenditure', '促销费').code,
  }
  return {
    manufactureDate: goods.isEnableExpiration && unitQuantity > 0 ? time.subtract(10, 'day').format('YYYY-MM-DD') : undefined,
    ...boughtLine(tenant, { ...wanted, ...rebate }),
    ...changes,
    parentId: changes?.isGift && changes.recordType === GIFT ? idOf('line', billId, place - 1) : undefined,
    sortValue: place + 1,
  }
}

/** Effective and unpaid, unless its header says otherwise. */
export function sampleBill(tenant: Tenant, { cat, supplier, index, daysAgo = 0, goods, header }: Sample): StoredBill {
  const id = idOf(cat.code, tenant.name, supplier.name, index)
  const buyer = employeeNamed(tenant, '吕涛')
  const time = daysAgo ? dayjs().subtract(daysAgo, 'day').startOf('day').add(9, 'hour') : dayjs().startOf('day').add(index, 'second')
  const stamp = time.format('YYYY-MM-DD HH:mm:ss')
  return withPurchaseFigures({
    id,
    billNo: `${typeOf(cat.id).prefix}${time.format('YYYYMMDD')}${supplier.code.slice(1)}${String(index + 1).padStart(2, '0')}`,
    billCatId: cat.id,
    billState: EFFECTIVE,
    businessTime: stamp,
    createTime: stamp,
    supplierId: supplier.id,
    handledBy: buyer.id,
    departmentId: buyer.departmentId,
    warehouseId: warehouseNamed(tenant, '主仓库').id,
    dataSourceType: 20,
    eraseOddAmount: 0,
    billDetail: goods.map((bought, place) => lineOf(tenant, id, time, bought, place)),
    billAssist: [],
    billPayment: [],
    ...header,
  }, tenant)
}
