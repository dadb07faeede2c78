import type { UnitValue } from '../units'
import type { FlavourForm, GoodsForm, Priced } from './model'
import type { Field, Option, Tab } from '@/composables/records/fields'
import { getBusiSetup } from '@/common/utils/auth'
import { NEW_BRAND, NEW_CATEGORY } from '@/composables/records/additions'
import { block, within } from '@/composables/records/fields'
import { busiState } from '../constants'
import { UNIT_VALUES, unitText, valuesText } from '../units'
import { followFlavoursInUse, handleClearUnitInfo } from './changes'
import { unitField } from './editors'

type Fields = Field<GoodsForm>[]

/** What the page does when a row asks for more than a value. */
export interface Steps {
  setUpUnits: () => void
  editUnitValues: (field: UnitValue) => void
  editFlavourValues: (field: UnitValue) => void
  removeFlavour: (index: number) => void
  maySwitchFlavours: (isOn: boolean) => Promise<boolean>
  maySwitchBatches: (isOn: boolean) => Promise<boolean>
}

const IDENTITY: Fields = [
  { kind: 'gallery', label: '', key: 'iconPath' },
  { kind: 'slot', label: '', slot: 'library' },
  { kind: 'text', label: '名称', key: 'name', long: true, required: '请输入商品名称' },
  { kind: 'text', label: '编号', key: 'code', required: '请输入商品编号' },
  {
    kind: 'choice',
    label: '分类',
    key: 'goodsKindsId',
    nameKey: 'goodsKindsName',
    required: '请选择商品分类',
    from: { tree: 'goodsKinds', title: '所属分类', placeholder: '分类名称' },
    addition: NEW_CATEGORY,
  },
  { kind: 'choice', label: '品牌', key: 'brandId', nameKey: 'brandName', required: '请选择品牌', from: { picker: 'brand', attrs: { pageSize: 60 } }, addition: NEW_BRAND },
  { kind: 'text', label: '规格', key: 'goodsSpecs' },
]

/** With one unit, barcode, weight and volume are inputs. With several, each is a row that lists the values of all units and opens an editor. */
function unitValues<M extends Priced>({ unitList }: M, open: (field: UnitValue) => void): Field<M>[] {
  const fields = Object.entries(UNIT_VALUES) as [UnitValue, string][]
  return unitList.length === 1
    ? within((goods: M) => goods.unitList[0], fields.map(([field, label]) => unitField(field, label)))
    : fields.map(([field, label]) => ({ kind: 'fact', label, text: goods => valuesText(goods.unitList, field), open: () => open(field) }))
}

function forgetShelfLife(goods: GoodsForm) {
  goods.expirationValue = goods.warningDays = ''
}

function basicInfo(goods: GoodsForm, steps: Steps): Tab {
  const setup = getBusiSetup()
  return {
    text: '基础信息',
    blocks: [
      block(goods, IDENTITY),
      block(goods, [
        {
          kind: 'switch',
          label: '开启多口味',
          key: 'isMultiflavor',
          shown: () => setup?.enableMultiFlavor,
          allows: steps.maySwitchFlavours,
          rests: () => goods.subGoodsList.length > 0,
          changed: () => goods.isMultiflavor && Object.assign(goods, handleClearUnitInfo()),
        },
        {
          kind: 'fact',
          label: '单位',
          placeholder: '请选择',
          required: '请填写单位信息',
          text: ({ unitList }) => unitList[0].unitTypeId && unitText(unitList, ';  '),
          open: steps.setUpUnits,
        },
      ]),
      block(goods, goods.isMultiflavor ? [] : unitValues(goods, steps.editUnitValues), { key: `of ${goods.unitList.length} units` }),
      block(goods, [
        {
          kind: 'switch',
          label: '批次管理',
          key: 'isEnableExpiration',
          shown: () => setup?.enableBatchMgnt && !goods.isEnableExpirationRemarks,
          allows: steps.maySwitchBatches,
          changed: forgetShelfLife,
        },
        { kind: 'switch', label: '批次备注', key: 'isEnableExpirationRemarks', shown: () => !goods.isEnableExpiration, changed: forgetShelfLife },
        { kind: 'slot', label: '保质期', slot: 'shelfLife', shown: () => goods.isEnableExpiration || goods.isEnableExpirationRemarks },
        { kind: 'number', label: '临期预警天数', key: 'warningDays', decimal: 2, min: 1, unit: () => '天', shown: () => goods.isEnableExpiration },
        { kind: 'choice', label: '业务状态', key: 'busiState', required: '请选择业务状态', from: { options: () => busiState } },
        { kind: 'switch', label: '是否为物料商品', key: 'isMaterialGood' },
        { kind: 'text', label: '备注', key: 'remarks', long: true },
      ]),
      block(goods, [{
        kind: 'switch',
        label: '启停用',
        key: 'isStop',
        inverse: true,
        changed: () => goods.subGoodsList.forEach(({ baseInfo }) => baseInfo.isStop = goods.isStop),
      }]),
    ],
  }
}

function flavours(goods: GoodsForm, steps: Steps): Tab {
  const own = (fields: Field<FlavourForm['baseInfo']>[]) => within((flavour: FlavourForm) => flavour.baseInfo, fields)
  return {
    text: '口味信息',
    blocks: [
      block(goods, [
        { kind: 'switch', label: '是否分口味核算库存', key: 'isFlavorIndepAccting' },
        { kind: 'slot', label: '', slot: 'flavourButtons' },
      ]),
      ...goods.subGoodsList.map((flavour, index) => block(flavour, [
        ...within(({ extendInfo }: FlavourForm) => extendInfo, [{ kind: 'gallery', label: '', key: 'iconPath' }]),
        ...own([{ kind: 'text', label: '口味名称', key: 'multiflavorName', long: true }, { kind: 'text', label: '口味编号', key: 'code' }]),
        ...unitValues(flavour, steps.editFlavourValues),
        ...own([{ kind: 'switch', label: '启停用', key: 'isStop', inverse: true, changed: () => followFlavoursInUse(goods) }]),
      ], {
        title: `口味${index + 1}`,
        key: flavour.baseInfo.id,
        action: {
          ...flavour.baseInfo.isFlavorAddByLink ? { text: '解除', icon: 'remove' } : { text: '删除', icon: 'delete' },
          run: () => steps.removeFlavour(index),
        },
      })),
    ],
  }
}

const QUANTITY_RULES: Option[] = [{ id: true, name: '不限制' }, { id: false, name: '整数' }]
const DAYS = { kind: 'number', decimal: 0, min: 0, max: 365000, shown: (goods: GoodsForm) => goods.isIntelligentReplenishment } as const

const AUXILIARY: Fields[] = [
  [
    { kind: 'switch', label: '是否为新商品', key: 'isNewGoods' },
    { kind: 'date', label: '截止日', key: 'newGoodsClosingDate', shown: ({ isNewGoods }) => isNewGoods },
  ],
  [
    { kind: 'switch', label: '是否为季节商品', key: 'isSeasonal' },
    { kind: 'date', label: '起始日', key: 'seasonalBeginDate', everyYear: true, shown: ({ isSeasonal }) => isSeasonal },
    { kind: 'date', label: '截止日', key: 'seasonalEndDate', everyYear: true, shown: ({ isSeasonal }) => isSeasonal },
  ],
  [
    { kind: 'switch', label: '智能补货', key: 'isIntelligentReplenishment' },
    { ...DAYS, label: '缺货预警天数', key: 'replenishmentDays' },
    { ...DAYS, label: '备货天数', key: 'stockDays' },
  ],
  [{ kind: 'choice', label: '开单数量', key: 'isPackingRation', from: { options: () => QUANTITY_RULES } }],
]

const FEES: Fields = [
  { kind: 'number', label: '运费', key: 'freight', decimal: 2, isNegative: true },
  { kind: 'number', label: '下车费', key: 'debusCost', decimal: 2, isNegative: true },
]

export function tabsOf(goods: GoodsForm, steps: Steps): Tab[] {
  return [
    basicInfo(goods, steps),
    ...goods.isMultiflavor ? [flavours(goods, steps)] : [],
    { text: '价格管理', blocks: [block(goods, [{ kind: 'switch', label: '显示毛利', key: 'isOnGrossProfit' }])], slot: 'prices' },
    { text: '辅助信息', blocks: [...AUXILIARY.map(fields => block(goods, fields)), block(goods, FEES, { title: '其他费用(针对商品大单位设置)' })] },
    { text: '关联商品', slot: 'associated' },
  ]
}
