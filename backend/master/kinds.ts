import type { Filter } from '../kit/records'
import type { Tenant } from '../system/tenants'
import type { Category, CategoryTree } from '@/api/category'
import { belongingTo, idOf } from '../kit/make'

/**
 * All classifications of a tenant. Keep their order, which gives them their codes: the app knows income by the code 5,
 * as the fifth root of its tree, and the costs of the main business by 52, as the second item below income.
 */
const trees = {
  customerArea: {
    全部片区: {
      城东: { 芙蓉片区: {}, 雨花片区: {} },
      城西: { 岳麓片区: {} },
      城南: { 天心片区: {} },
      城北: { 开福片区: {}, 望城片区: {} },
    },
  },
  department: {
    总公司: { 总经办: {}, 销售部: { 市区组: {}, 郊县组: {} }, 仓储部: { 配送组: {} }, 采购部: {}, 财务部: {} },
  },
  goodsKinds: {
    商品分类: {
      饮料: {
        饮用水: { 天然水: { 小瓶天然水: {}, 大瓶天然水: {}, 桶装水: {} }, 纯净水: {} },
        果汁: { 纯果汁: {}, 果味饮料: {} },
        茶饮料: {},
        乳饮品: { 纯牛奶: {}, 酸奶: {} },
      },
      酒类: { 白酒: { 浓香型: {}, 酱香型: {} }, 啤酒: {} },
      粮油调味: { 大米: {}, 食用油: {}, 面条: {}, 调味品: { 酱油: {}, 食醋: {}, 食盐: {} } },
      休闲食品: { 饼干糕点: {}, 膨化食品: {}, 坚果炒货: {}, 糖果: {} },
      生鲜: { 水果: {}, 蔬菜: {} },
      日用百货: { 纸品: {}, 洗涤用品: {} },
    },
  },
  supplierKinds: {
    全部供应商: { 生产厂家: { 饮料厂: {}, 食品厂: {}, 日化厂: {} }, 总代理: {}, 农户: {} },
  },
  otherCompanyKinds: {
    全部往来单位: { 物流公司: { 零担: {}, 专线: {} }, 装卸队: {}, 广告公司: {}, 物业: {} },
  },
  financeIncomeExpenditure: {
    销售费用: { 人员工资: { 基本工资: {}, 提成: {} }, 运输费: {}, 装卸费: {}, 陈列费: {}, 促销费: {}, 运输费补贴: {} },
    管理费用: { 办公费: {}, 房租水电: {}, 差旅费: {} },
    财务费用: { 手续费: {}, 利息: {}, 抹零: {}, 收款优惠: {} },
    其他支出: { 商品损耗: {}, 罚款: {} },
    收入: { 主营业务收入: {}, 主营业务成本: {}, 其他收入: { 供应商返利: {}, 废品收入: {} }, 营业外收入: {} },
  },
} satisfies Record<CategoryTree, Branch>

interface Branch { [name: string]: Branch }
type NameIn<Tree> = { [Name in keyof Tree]: Name | NameIn<Tree[Name]> }[keyof Tree]
type Names = { [Tree in CategoryTree]: Extract<NameIn<(typeof trees)[Tree]>, string> }

/** The names of one tree: a record filed under a kind that doesn't exist is a mistake that the compiler finds. */
export type KindName<Tree extends CategoryTree> = Names[Tree]

type Kind = Omit<Category, 'children' | 'treeLevel' | 'isExtremity'>

/** Items that can't be chosen on a bill: their amounts follow from the sales. */
const readOnly = ['主营业务收入', '主营业务成本']

function kindsIn(branch: Branch, idFor: (name: string) => string, parent?: Kind): Kind[] {
  return Object.entries(branch).flatMap(([name, below], index) => {
    const id = idFor(name)
    const kind: Kind = {
      id,
      code: `${parent?.code ?? ''}${index + 1}`,
      name,
      fullName: parent ? `${parent.fullName}/${name}` : name,
      parentId: parent?.id,
      fullPath: `${parent?.fullPath ?? ''}/${id}`,
      readOnly: readOnly.includes(name),
    }
    return [kind, ...kindsIn(below, idFor, kind)]
  })
}

/** Every kind of a tree, parents before their children. */
export const kindsOf = belongingTo((tenant: Tenant) => Object.fromEntries(Object.entries(trees).map(([tree, branch]) =>
  [tree, kindsIn(branch, name => idOf(tree, tenant.name, name))])) as Record<CategoryTree, Kind[]>)

type Place = { [Tree in CategoryTree]: [tree: Tree, name: Names[Tree]] }[CategoryTree]

export function kindNamed(tenant: Tenant, ...[tree, name]: Place): Kind {
  return kindsOf(tenant)[tree].find(kind => kind.name === name)!
}

/** Filter: the record is filed under one of the wanted kinds, or below it. A kind is named by its id or its path. */
export function filedUnder<R>(tenant: Tenant, tree: CategoryTree, field: keyof R): Filter<R> {
  const pathOf = (id: unknown) => kindsOf(tenant)[tree].find(kind => kind.id === id)?.fullPath.split('/')
  return (row, wanted) => [wanted].flat().some(kind => pathOf(row[field])?.includes(String(kind).split('/').at(-1)!))
}
