import type { UnitValue } from '../units'
import type { Flavour, GoodsDetail, GoodsUnit, Material } from '@/api/goods'
import type { Field, Tab } from '@/composables/records/fields'
import { block, texts, within } from '@/composables/records/fields'
import { UNIT_VALUES, unitText, valuesText } from '../units'

type Base = GoodsDetail['baseInfo']
type Pictured = Pick<GoodsDetail, 'extendInfo'>

const PICTURES = within((goods: Pictured) => goods.extendInfo ?? {}, [{ kind: 'gallery', label: '', key: 'iconPath' }])

function unitValues<M>(units?: GoodsUnit[] | null): Field<M>[] {
  return Object.entries(UNIT_VALUES).map(([field, label]) => ({ kind: 'fact', label, text: () => valuesText(units ?? [], field as UnitValue, '\n') }))
}

const withUnit = (value: unknown, unit?: string) => value ? `${value}${unit ?? ''}` : ''

function basicInfo(goods: GoodsDetail): Tab {
  const { baseInfo: base, unitList, extendInfo } = goods
  const identity = texts<Base>({ 名称: 'name', 编号: 'code', 品牌: 'brandName', 分类: 'goodsKindsName', 规格: 'goodsSpecs' })
  const hasBatches = () => base.isEnableExpiration
  const hasNote = () => base.isEnableExpirationRemarks
  return {
    text: '基础信息',
    blocks: [
      block<GoodsDetail>(goods, [...PICTURES as Field<GoodsDetail>[], ...within(({ baseInfo }: GoodsDetail) => baseInfo, identity)]),
      block(base, [{ kind: 'fact', label: '单位', text: () => unitText(unitList ?? [], '; ') }, ...base.isMultiflavor ? [] : unitValues<Base>(unitList)]),
      block(base, [
        { kind: 'switch', label: '批次备注', key: 'isEnableExpirationRemarks', shown: () => hasNote() || !hasBatches() },
        { kind: 'slot', label: '保质期', slot: 'shelfLife', shown: hasNote },
        { kind: 'switch', label: '批次管理', key: 'isEnableExpiration', shown: () => hasBatches() || !hasNote() },
        { kind: 'fact', label: '保质期', text: () => withUnit(base.expirationValue, base.expirationTypeName), shown: hasBatches },
        { kind: 'fact', label: '临期预警', text: () => withUnit(base.warningDays, '天'), shown: hasBatches },
        { kind: 'text', label: '业务状态', key: 'busiStateChs' },
        { kind: 'switch', label: '是否为物料商品', key: 'isMaterialGood' },
        { kind: 'fact', label: '备注', text: () => extendInfo?.remarks },
      ]),
      block(base, [{ kind: 'switch', label: '启停用', key: 'isStop', inverse: true }]),
    ],
  }
}

function multiflavor({ baseInfo, subGoodsList }: GoodsDetail): Tab {
  const own = (fields: Field<Flavour['baseInfo']>[]) => within((flavour: Flavour) => flavour.baseInfo, fields)
  return {
    text: '口味信息',
    blocks: [
      block(baseInfo, [{ kind: 'switch', label: '是否分口味核算库存', key: 'isFlavorIndepAccting' }]),
      ...(subGoodsList ?? []).map((flavour, index) => block(flavour, [
        ...PICTURES as Field<Flavour>[],
        ...own(texts({ 口味名称: 'multiflavorName', 口味编号: 'code' })),
        ...unitValues<Flavour>(flavour.unitList),
        ...own([{ kind: 'switch', label: '启停用', key: 'isStop', inverse: true }]),
      ], { title: `口味${index + 1}` })),
    ],
  }
}

const ASSIST_INFO: Field<Base>[][] = [
  [
    { kind: 'switch', label: '是否为新商品', key: 'isNewGoods' },
    { kind: 'text', label: '截止日', key: 'newGoodsClosingDate', shown: ({ isNewGoods }) => isNewGoods },
  ],
  [
    { kind: 'switch', label: '是否为季节商品', key: 'isSeasonal' },
    { kind: 'fact', label: '起止日', text: base => `${base.seasonalBeginDate ?? ''} → ${base.seasonalEndDate ?? ''}`, shown: ({ isSeasonal }) => isSeasonal },
  ],
  [
    { kind: 'switch', label: '智能补货', key: 'isIntelligentReplenishment' },
    { kind: 'text', label: '补货天数', key: 'replenishmentDays', shown: base => base.isIntelligentReplenishment },
    { kind: 'text', label: '备货天数', key: 'stockDays', shown: base => base.isIntelligentReplenishment },
  ],
  [{ kind: 'fact', label: '开单数量', text: ({ isPackingRation }) => isPackingRation ? '不限制' : '整数' }],
  texts<Base>({ 运费: 'freight', 下车费: 'debusCost' }),
]

const RELATED_GOODS: Field<Material>[] = [
  { kind: 'fact', label: '主商品数量', text: ({ quantity, smallUnit }) => withUnit(quantity, smallUnit) },
  { kind: 'text', label: '关联商品名称', key: 'associatedGoodsName' },
  { kind: 'fact', label: '关联商品数量', text: material => withUnit(material.associatedGoodsQuantity, material.associatedSmallUnit) },
]

export function tabsOf(goods: GoodsDetail): Tab[] {
  const { baseInfo, materialList } = goods
  return [
    basicInfo(goods),
    ...baseInfo.isMultiflavor ? [multiflavor(goods)] : [],
    { text: '价格管理', blocks: [block(baseInfo, [{ kind: 'switch', label: '显示毛利', key: 'isOnGrossProfit' }])], slot: 'prices' },
    { text: '辅助信息', blocks: ASSIST_INFO.map(fields => block(baseInfo, fields)) },
    { text: '关联商品', ...materialList?.length ? { blocks: materialList.map(material => block(material, RELATED_GOODS)) } : { slot: 'nothing' } },
  ]
}
