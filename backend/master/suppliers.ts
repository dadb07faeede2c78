import type { Tenant } from '../system/tenants'
import type { KindName } from './kinds'
import type { Brand } from '@/api/brand'
import type { OtherCompany } from '@/api/otherCompany'
import type { Supplier } from '@/api/supplier'
import { belongingTo, idOf, sampleNumber } from '../kit/make'
import { among, containedIn, equalTo, Records } from '../kit/records'
import { filedUnder, kindNamed } from './kinds'

/** Who delivers which brands. */
const suppliers = {
  湘江饮品有限公司: ['饮料厂', '清泉', '山涧', '云脚'],
  晨露乳业: ['饮料厂', '晨露', '牧歌', '小奶桶'],
  蜜语果汁厂: ['饮料厂', '蜜语', '橙心', '果园里'],
  竹影茶业: ['饮料厂', '竹影', '春芽', '井水边'],
  金穗粮油: ['食品厂', '金穗', '稻香湾', '禾下'],
  山茶坊油脂厂: ['食品厂', '山茶', '菜花黄', '榨坊'],
  老灶调味品厂: ['食品厂', '老灶', '酱缸', '醋坛', '盐滩'],
  脆脆食品: ['食品厂', '脆脆', '咔滋', '薯小圆'],
  麦田饼业: ['食品厂', '麦田', '饼哥', '烤香'],
  松子坡干果行: ['总代理', '松子坡', '核桃湾', '瓜小仁'],
  糖小甜糖果厂: ['食品厂', '糖小甜', '彩糖'],
  洞庭酒行: ['总代理', '洞庭春', '渔歌', '湖心'],
  岳麓啤酒厂: ['饮料厂', '麓下', '冰河谷'],
  柔柔纸业: ['日化厂', '柔柔', '云朵'],
  净白日化: ['日化厂', '净白', '泡泡', '兰草'],
  捞刀河蔬菜合作社: ['农户', '河湾', '绿垄'],
  红坡果园: ['农户', '红坡', '甜山'],
  银丝面厂: ['食品厂', '银丝', '面叶', '长寿'],
  水乡商贸: ['总代理', '水乡', '石桥', '江畔'],
  长沙市海港国际进口母婴及特殊膳食用食品总代理有限责任公司: ['总代理', '海港', '远帆'],
  新开户供应商: ['总代理'],
} as const satisfies Record<string, readonly [KindName<'supplierKinds'>, ...string[]]>

type SupplierName = keyof typeof suppliers
type Told<Row extends readonly string[]> = Row extends readonly [string, ...infer Brands extends string[]] ? Brands[number] : never
export type BrandName = { [name in SupplierName]: Told<(typeof suppliers)[name]> }[SupplierName]

/** Delivers so often that every list about him scrolls. */
export const REGULAR_SUPPLIER: SupplierName = '湘江饮品有限公司'

function brandId(tenant: Tenant, name: string): string {
  return idOf('brand', tenant.name, name)
}

export const brandsOf = belongingTo((tenant: Tenant) => new Records(
  Object.values(suppliers).flatMap(([, ...brands]) => brands).map((name, index): Brand => ({
    id: brandId(tenant, name),
    code: `P${String(index + 1).padStart(2, '0')}`,
    name,
    isStop: name === '榨坊',
  })),
  { addsLast: true, filters: { keywords: containedIn('name', 'code'), status: equalTo('isStop') } },
))

export function brandNamed(tenant: Tenant, name: BrandName): Brand {
  return brandsOf(tenant).rows.find(brand => brand.name === name)!
}

export const suppliersOf = belongingTo((tenant: Tenant) => new Records(
  Object.entries(suppliers).map(([name, [kind, ...brands]], index): Supplier => ({
    id: idOf('supplier', tenant.name, name),
    code: `G${101 + index}`,
    name,
    isStop: name === '岳麓啤酒厂',
    kindsId: kindNamed(tenant, 'supplierKinds', kind).id,
    kindsName: kind,
    contacter: index % 6 ? '销售部' : '',
    phone: `136${sampleNumber(10_000_000, 99_999_999, 'supplier', name)}`,
    address: `长沙市工业路${index * 12 + 3}号`,
    supplierBrandIds: brands.map(brand => brandId(tenant, brand)),
  })),
  {
    filters: {
      keywords: containedIn('name', 'code', 'phone', 'contacter'),
      status: equalTo('isStop'),
      kindsIds: filedUnder(tenant, 'supplierKinds', 'kindsId'),
      supplierBrandIds: ({ supplierBrandIds = [] }, wanted) => supplierBrandIds.some(brand => among(wanted, brand)),
    },
    sorts: { code: ({ code }) => code, kindsName: ({ kindsName }) => kindsName },
  },
))

export function supplierNamed(tenant: Tenant, name: SupplierName): Supplier {
  return suppliersOf(tenant).rows.find(supplier => supplier.name === name)!
}

const companies: Record<string, [kind: KindName<'otherCompanyKinds'>, broughtBy?: SupplierName]> = {
  顺路物流: ['零担', '湘江饮品有限公司'],
  湘粤专线: ['专线', '蜜语果汁厂'],
  大力装卸队: ['装卸队', '湘江饮品有限公司'],
  高桥装卸队: ['装卸队'],
  星城广告: ['广告公司'],
  市场物业: ['物业'],
  ...Object.fromEntries(Array.from({ length: 15 }, (_, index): [string, [KindName<'otherCompanyKinds'>]] => [`个体司机${index + 1}号车`, ['零担']])),
}

export const otherCompaniesOf = belongingTo((tenant: Tenant) => new Records(
  Object.entries(companies).map(([name, [kind, broughtBy]], index): OtherCompany => ({
    id: idOf('other company', tenant.name, name),
    code: `W${101 + index}`,
    name,
    isStop: name === '个体司机15号车',
    kindId: kindNamed(tenant, 'otherCompanyKinds', kind).id,
    kindName: kind,
    contacter: '调度',
    phone: `135${sampleNumber(10_000_000, 99_999_999, 'company', name)}`,
    address: `长沙市物流园${index + 1}栋`,
    importRelationId: broughtBy && supplierNamed(tenant, broughtBy).id,
  })),
  {
    filters: {
      keywords: containedIn('name', 'code', 'phone', 'contacter', 'address'),
      status: equalTo('isStop'),
      kindsIds: filedUnder(tenant, 'otherCompanyKinds', 'kindId'),
    },
    sorts: { code: ({ code }) => code, kindName: ({ kindName }) => kindName },
  },
))
