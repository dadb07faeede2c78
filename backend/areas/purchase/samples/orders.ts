import type { StoredBill } from '../../../bills/billType'
import type { Tenant } from '../../../system/tenants'
import type { BoughtGoods } from './sampleBill'
import type { Supplier } from '@/api/supplier'
import { CATS } from '../../../../src/common/config/bills'
import { sampleNumber } from '../../../kit/make'
import { brandNamed, REGULAR_SUPPLIER, supplierNamed, suppliersOf } from '../../../master/suppliers'
import { GIFT, REBATE } from '../figures'
import { FROM_ORDER } from '../order'
import { goodsFrom, goodsNamed, sampleBill } from './sampleBill'

const ORDERS = 25
const COMMON = 2
const SPECIAL = 1

/** The newest orders are there to be tried; the rest make the list long. */
export function* sampleOrders(tenant: Tenant): Iterable<StoredBill> {
  const regular = supplierNamed(tenant, REGULAR_SUPPLIER)
  const [juice, milk, water, tea] = ['100%橙汁', '晨露纯牛奶', '清泉天然水', '竹影绿茶'].map(name => goodsNamed(tenant, name))

  function order(supplier: Supplier, index: number, goods: BoughtGoods[], header?: Partial<StoredBill>) {
    const made = sampleBill(tenant, { cat: CATS.PURCHASE_ORDER, supplier, index, daysAgo: index + 1, goods, header: { busiType: COMMON, ...header } })
    return { ...made, billDetail: made.billDetail.map(line => ({ ...line, priceSource: '订单引入', manufactureDate: undefined })) }
  }

  /** A purchase that has brought `quantity` small units of the order's first line. */
  function arrival(of: StoredBill, supplier: Supplier, index: number, quantity: number) {
    const [{ id: busiOrderGoodsId, name = '' }] = of.billDetail
    return sampleBill(tenant, {
      cat: CATS.PURCHASE,
      supplier,
      index: 70 + index,
      daysAgo: index + 1,
      goods: [[goodsNamed(tenant, name), quantity, { unitType: 0, busiOrderGoodsId, priceSource: '订单引入' }]],
      header: { dataSourceType: FROM_ORDER, dataSourceId: of.id, originalOrderNo: of.billNo, busiType: of.busiType },
    })
  }

  const partly = order(regular, 0, [[juice, 5], [milk, 40], [water, 30], [water, 2, { recordType: GIFT, isGift: true }], [tea, 10, { recordType: REBATE }]], { remarks: '部分到货' })
  yield partly
  yield arrival(partly, regular, 0, 90)
  yield order(regular, 1, [[water, 20], [juice, 3], [water, 6, { unitType: 0 }]], { remarks: '同一商品两行' })

  const special = order(regular, 2, [[water, 50]], { busiType: SPECIAL, scopeType: 1, shippableAmount: 5000, remarks: '专款专用' })
  const billBrand = (['清泉', '山涧'] as const).map(name => ({ brandId: brandNamed(tenant, name).id, brandName: name }))
  yield Object.assign(special, { saleBookingId: special.id, billBrand })

  const suppliers = suppliersOf(tenant).rows.filter(supplier => goodsFrom(tenant, supplier).length)
  for (let index = 3; index < ORDERS; index++) {
    const supplier = suppliers[index % suppliers.length]
    const made = order(supplier, index, goodsFrom(tenant, supplier).map(goods => [goods, sampleNumber(10, 60, 'ordered', index, goods.id)]))
    yield made
    if (index % 5 === 0)
      yield arrival(made, supplier, index, 3)
  }
}
