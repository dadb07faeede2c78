import type { CustomerName } from '../../../master/customers'
import type { BrandName } from '../../../master/suppliers'
import type { Tenant } from '../../../system/tenants'
import type { StoredOrder } from '../order'
import type { OrderLine } from '@/api/bill'
import dayjs from 'dayjs'
import { fromCustomer } from '../../../bills/headers'
import { saleLine } from '../../../bills/lines'
import { idOf } from '../../../kit/make'
import { chainCustomersOf, customerNamed } from '../../../master/customers'
import { goodsOf } from '../../../master/goods'
import { brandNamed } from '../../../master/suppliers'
import { warehouseNamed } from '../../../master/warehouses'
import { goodsOfBrand } from '../promises'

const busiTypes = ['定品定量', '专款专用', '普通订单'] as const

interface Sample {
  title: string
  type: (typeof busiTypes)[number]
  customer: CustomerName
  /** How much of each line has been shipped. */
  shipped?: number
  /** Limits an order of earmarked money. */
  brands?: BrandName[]
  /** The chain has ordered for its stores. */
  byChain?: true
}

const samples: Sample[] = [
  { title: '中秋礼盒预售', type: '定品定量', customer: '好邻居便利店' },
  { title: '夏季饮料订货', type: '普通订单', customer: '好邻居便利店', shipped: 0.5 },
  { title: '清泉专项款', type: '专款专用', customer: '阳光超市', brands: ['清泉', '山涧'] },
  { title: '开学季食堂备货', type: '普通订单', customer: '学府食堂' },
  { title: '连锁统一采购', type: '普通订单', customer: '大学城超市一店', byChain: true },
  { title: '已发完的年货订单', type: '定品定量', customer: '江边烧烤', shipped: 1 },
]

export function sampleSaleOrders(tenant: Tenant): StoredOrder[] {
  const warehouse = warehouseNamed(tenant, '主仓库')
  return samples.map(({ title, type, customer: name, shipped = 0, brands = [], byChain }, index) => {
    const id = idOf('sale order', tenant.name, title)
    const customer = customerNamed(tenant, name)
    const chain = byChain && chainCustomersOf(tenant).find(customer.chainCustomerId)
    const time = dayjs().subtract(index * 4 + 2, 'day').format('YYYY-MM-DD 10:00:00')
    const isLimited = type === '定品定量'
    const { rows } = goodsOf(tenant)
    const ordered = brands.length ? brands.flatMap(name => goodsOfBrand(tenant, brandNamed(tenant, name).id)) : rows.slice(index * 4, index * 4 + 5)
    const billDetail = ordered.map((goods, place): OrderLine => {
      const wanted = { id: idOf('line', id, place), goodsId: goods.id, warehouseId: warehouse.id, unitType: goods.unitList.at(-1)!.unitType, unitQuantity: 10 }
      const line = saleLine(tenant, customer, wanted)
      return {
        ...line,
        priceType: isLimited ? 1 : 0,
        receivedAmount: Number(line.saleAmount),
        quantityLimit: isLimited ? Number(line.quantity) : undefined,
        quantityLimitUnit: isLimited ? line.unitAssist : undefined,
      }
    })
    return {
      ...fromCustomer(customer),
      ...chain && { customerId: chain.id, customerName: chain.name },
      id,
      title,
      billNo: `DD${time.slice(0, 10).replaceAll('-', '')}${String(index + 1).padStart(4, '0')}`,
      billCatId: 1,
      billState: 3,
      busiType: busiTypes.indexOf(type),
      busiTypeName: type,
      scopeType: brands.length ? 1 : 0,
      billBrand: brands.map(brand => ({ brandId: brandNamed(tenant, brand).id, brandName: brand })),
      isChainCustomers: Boolean(byChain),
      isWarehouseMulti: false,
      businessTime: time,
      createTime: time,
      warehouseId: warehouse.id,
      warehouseName: warehouse.name,
      shippedBefore: shipped,
      billDetail,
    }
  })
}
