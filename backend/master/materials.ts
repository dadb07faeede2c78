import type { Tenant } from '../system/tenants'
import { belongingTo, idOf } from '../kit/make'
import { Records } from '../kit/records'

interface Material {
  id: string
  dictCode: string
  itemText: string
}

type Schema = { type: 'string', minLength: number, maxLength: number } | { type: 'number', precision: number, minimum: number, maximum: number }

interface WordList {
  dictCode: string
  itemText: string
  typeSchema: Schema
  words: string[]
}

function words(dictCode: string, itemText: string, ...words: string[]): WordList {
  return { dictCode, itemText, typeSchema: { type: 'string', minLength: 1, maxLength: 20 }, words }
}

/** The word lists that each tenant keeps for itself. */
export const wordLists: WordList[] = [
  words('sale_return_reason', '销售退货原因', '临期', '包装破损', '滞销', '质量问题', '送错商品', '客户多订'),
  words('purchase_return_reason', '采购退货原因', '包装破损', '临期', '质量问题', '厂家召回', '发错商品'),
  words('sale_fee', '销售费用', '陈列费', '进店费', '堆头费', '促销费'),
  words('customer_kind', '客户类型', '便利店', '超市', '餐饮', '学校食堂', '批发'),
  words('customer_level', '客户等级', 'A', 'B', 'C'),
  words('contacter_post', '联系人职务', '老板', '店长', '采购', '财务'),
  words('good_unit_min', '小单位', '瓶', '桶', '盒', '杯', '罐', '袋', '包', '把', '卷', '个', '千克'),
  words('good_unit_mid', '中单位', '盒', '提', '板'),
  words('good_unit_max', '大单位', '箱', '件', '袋'),
  words('car_type', '车辆类型', '面包车', '厢式货车', '冷藏车'),
  words('pre_sale_theme', '预售主题', '中秋礼盒', '年货节'),
  words('skip_shop_reason', '跳店原因', '店铺关门', '老板不在', '临时改道'),
  { dictCode: 'item_out_tax', itemText: '销项税率', typeSchema: { type: 'number', precision: 2, minimum: 0, maximum: 100 }, words: ['0', '1', '3', '9', '13'] },
]

function objection({ dictCode, itemText = '' }: Material, others: Material[]): string | undefined {
  const schema = wordLists.find(list => list.dictCode === dictCode)?.typeSchema
  if (!schema)
    return '字典项编码异常'
  if (others.some(other => other.dictCode === dictCode && other.itemText === itemText))
    return `“${itemText}”已存在`
  if (schema.type === 'string' && (itemText.length < schema.minLength || itemText.length > schema.maxLength))
    return `输入长度为${schema.minLength}-${schema.maxLength}之间`
  if (schema.type === 'number' && !(Number(itemText) >= schema.minimum && Number(itemText) <= schema.maximum))
    return `输入范围为${schema.minimum}-${schema.maximum}之间`
}

export const materialsOf = belongingTo((tenant: Tenant) => {
  const materials = wordLists.flatMap(({ dictCode, words }) =>
    words.map((itemText): Material => ({ id: idOf(tenant.name, dictCode, itemText), dictCode, itemText })))
  return new Records(materials, { objection })
})
