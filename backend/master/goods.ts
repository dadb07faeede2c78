import type { PictureName } from '../system/pictures'
import type { Tenant } from '../system/tenants'
import type { KindName } from './kinds'
import type { BrandName } from './suppliers'
import type { Goods, GoodsBase, Material, UnitEntry } from '@/api/goods'
import { times } from '../kit/amounts'
import { belongingTo, idOf, sampleNumber } from '../kit/make'
import { among, containedIn, equalTo, Records } from '../kit/records'
import { filedUnder, kindNamed } from './kinds'
import { brandNamed } from './suppliers'
import { unitsFrom } from './units'

type Trait
  = | 'byMeasure' // quantities have decimals
    | 'batches' // stock is counted by production date
    | 'perishable' // keeps for weeks, not months
    | 'material' // not for sale
    | 'new'
    | 'stopped'
    | 'flavours'
    | 'newcomer' // no sample bill has it
    | 'noPicture'
    | 'brokenPicture'

type Sample = [
  name: string,
  specs: string,
  brand: BrandName,
  kind: KindName<'goodsKinds'>,
  units: string,
  /** Wholesale, of the small unit. */
  price?: number,
  ...traits: Trait[],
]

const samples: Sample[] = [
  ['清泉天然水', '550ml', '清泉', '小瓶天然水', '瓶 箱24', 0.8],
  ['清泉天然水', '4L', '清泉', '大瓶天然水', '桶 箱4', 5.5],
  ['清泉桶装水', '18.9L', '清泉', '桶装水', '桶', 9],
  ['山涧纯净水', '350ml', '山涧', '纯净水', '瓶 箱24', 0.6],
  ['100%橙汁', '1L', '橙心', '纯果汁', '瓶 盒6 箱24', 6.5],
  ['蜜语果汁', '250ml', '蜜语', '果味饮料', '瓶 盒6 箱24', 2.2, 'flavours'],
  ['蜜语果汁【苹果味】', '250ml', '蜜语', '果味饮料', '瓶 盒6 箱24', 2.2],
  ['蜜语果汁【葡萄味】', '250ml', '蜜语', '果味饮料', '瓶 盒6 箱24', 2.2],
  ['蜜语果汁【蜜桃味】', '250ml', '蜜语', '果味饮料', '瓶 盒6 箱24', 2.3],
  ['竹影绿茶', '500ml', '竹影', '茶饮料', '瓶 箱15', 2.4],
  ['春芽乌龙茶', '500ml', '春芽', '茶饮料', '瓶 箱15', 3.1],
  ['晨露纯牛奶', '250ml', '晨露', '纯牛奶', '盒 提12 箱24', 2.6, 'batches'],
  ['牧歌酸奶', '100g', '牧歌', '酸奶', '杯 板8 箱48', 1.35, 'batches', 'perishable'],
  ['洞庭春浓香白酒', '500ml', '洞庭春', '浓香型', '瓶 箱6', 68],
  ['渔歌酱香白酒', '500ml', '渔歌', '酱香型', '瓶 箱6', 288],
  ['麓下啤酒', '500ml', '麓下', '啤酒', '罐 箱24', 2.4],
  ['冰河谷啤酒', '600ml', '冰河谷', '啤酒', '瓶 箱12', 3.25],
  ['金穗大米', '10kg', '金穗', '大米', '袋', 56],
  ['稻香湾香米', '5kg', '稻香湾', '大米', '袋 件4', 32.5],
  ['散装大米', '', '禾下', '大米', '千克 袋25', 4.2, 'byMeasure'],
  ['山茶花籽油', '5L', '山茶', '食用油', '桶 箱4', 118],
  ['菜花黄菜籽油', '5L', '菜花黄', '食用油', '桶 箱4', 62, 'noPicture'],
  ['银丝挂面', '1kg', '银丝', '面条', '把 箱12', 6.8],
  ['老灶酱油', '500ml', '老灶', '酱油', '瓶 箱12', 5.2],
  ['醋坛陈醋', '500ml', '醋坛', '食醋', '瓶 箱12', 4.8],
  ['盐滩食用盐', '400g', '盐滩', '食盐', '袋 箱50', 1.5],
  ['脆脆薯片', '75g', '脆脆', '膨化食品', '袋 箱40', 3.3, 'batches'],
  ['咔滋虾条', '60g', '咔滋', '膨化食品', '袋 箱40', 2.1, 'new'],
  ['麦田苏打饼干', '100g', '麦田', '饼干糕点', '包 箱30', 2.75],
  ['饼哥蛋黄派', '240g', '饼哥', '饼干糕点', '盒 箱12', 8.9, 'batches'],
  ['松子坡原味瓜子', '500g', '松子坡', '坚果炒货', '袋 箱20', 9.6],
  ['核桃湾纸皮核桃', '散装', '核桃湾', '坚果炒货', '千克 箱10', 26.8, 'byMeasure'],
  ['糖小甜什锦硬糖', '散装', '糖小甜', '糖果', '千克 箱5', 18, 'byMeasure'],
  ['红坡苹果', '80mm', '红坡', '水果', '千克 箱10', 7.6, 'byMeasure', 'batches'],
  ['绿垄土豆', '', '绿垄', '蔬菜', '千克', undefined, 'byMeasure'],
  ['柔柔抽纸', '3层100抽', '柔柔', '纸品', '包 提6 箱48', 2.9],
  ['云朵卷纸', '4层140g', '云朵', '纸品', '卷 提10 箱60', 2.2],
  ['净白洗衣液', '2kg', '净白', '洗涤用品', '瓶 箱6', 16.5, 'brokenPicture'],
  ['泡泡洗洁精', '1.28kg', '泡泡', '洗涤用品', '瓶 箱8', 7.2, 'stopped'],
  ['江畔年货礼盒', '', '江畔', '糖果', '盒', undefined, 'new'],
  ['远帆进口苏打水', '330ml', '远帆', '饮用水', '罐 箱24', undefined],
  ['海港婴幼儿全谷物营养强化高铁配方米粉（六个月以上适用，不含白砂糖）', '225g', '海港', '饼干糕点', '盒 箱12', 39.9, 'batches'],
  ['清泉陈列架', '四层', '清泉', '日用百货', '个', undefined, 'material'],
  ['麓下遮阳伞', '2.4m', '麓下', '日用百货', '把', undefined, 'material'],
  ['甜山蜜橘', '散装', '甜山', '水果', '千克 箱3.5', 5.6, 'byMeasure', 'newcomer'],
  ['彩糖棒棒糖', '12g', '彩糖', '糖果', '包 盒20 箱240', 0.5, 'flavours', 'newcomer'],
  ...[...'莓橘桃梨杏枣柚李瓜蕉'].flatMap(fruit => ['原', '酸', '奶'].map((taste): Sample =>
    [`彩糖棒棒糖【${fruit}香${taste}味】`, '12g', '彩糖', '糖果', '包 盒20 箱240', 0.5, 'newcomer'])),
]

/** Fields that only a few sample goods fill in, for trying out the pages of a goods record. */
const special: Record<string, Partial<GoodsItem>> = {
  甜山蜜橘: { isSeasonal: true, seasonalBeginDate: '10-01', seasonalEndDate: '02-29', isOnGrossProfit: true, freight: 1.5, busiState: -1 },
  彩糖棒棒糖: { isOnGrossProfit: true },
}

/** Goods that go with others: one 柔柔抽纸 for every 10 甜山蜜橘. */
const companions: Record<string, [quantity: number, name: string, specs: string]> = {
  甜山蜜橘: [10, '柔柔抽纸', '3层100抽'],
}

export interface GoodsItem extends Goods, Partial<Omit<GoodsBase, keyof Goods>> {
  unitList: UnitEntry[]
  materialList?: Material[]
  /** No sample bill has it. */
  isNewcomer?: boolean
  isPackingRation: boolean
  isEnableExpiration: boolean
  isNewGoods: boolean
  isMaterialGood?: boolean
  shelfLifeDays?: number
  multiflavorName?: string
  /** The drawn picture that answers show as `iconPath`, unless the record has an `iconPath` itself. */
  picture: PictureName
}

const pictures: Partial<Record<string, PictureName>> = { 瓶: 'bottle', 桶: 'bottle', 罐: 'bottle', 袋: 'bag', 包: 'bag', 千克: 'bag' }

export function barcodeOf(...names: (string | number)[]): string {
  return `69${sampleNumber(10_000_000_000, 99_999_999_999, 'barcode', ...names)}`
}

function goodsId(tenant: Tenant, name: string, specs: string): string {
  return idOf('goods', tenant.name, name, specs)
}

function goods(tenant: Tenant, [name, specs, brandName, kindName, units, price, ...traits]: Sample, index: number): GoodsItem {
  const unitList = unitsFrom(units).map((unit): UnitEntry => ({
    ...unit,
    // All flavours come in the same case, so its barcode is made without the flavour.
    barcode: barcodeOf(unit.unitType === 1 ? name.replace(/【.*/, '【】') : name, specs, unit.unitType),
    grossWeight: times(3, unit.convertRelation, sampleNumber(1, 20, 'weight', name) / 10),
    volume: times(4, unit.convertRelation, 0.0012),
  }))
  const priceOf = (type: number) => {
    const unit = unitList.find(({ unitType }) => unitType === type)
    // Whole cases are a little cheaper.
    return unit && price && times(2, price, unit.convertRelation, type === 1 ? 0.98 : 1)
  }
  const [mainName, flavour] = name.split(/[【】]/)
  const main = samples.find(([name, , , , , , ...traits]) => name === mainName && traits.includes('flavours'))
  return {
    id: goodsId(tenant, name, specs),
    code: `S${1001 + index}`,
    name,
    isStop: traits.includes('stopped'),
    brandId: brandNamed(tenant, brandName).id,
    brandName,
    goodsKindsId: kindNamed(tenant, 'goodsKinds', kindName).id,
    kindName,
    goodsSpecs: specs,
    smallUnitBarcode: unitList[0].barcode,
    remarks: '',
    iconPath: traits.includes('noPicture') ? '' : traits.includes('brokenPicture') ? '[{"thUrl":' : undefined,
    baseWholesalePrice: priceOf(0),
    middleWholesalePrice: priceOf(2),
    bigWholesalePrice: priceOf(1),
    isMultiflavor: traits.includes('flavours'),
    mainGoodsId: main && flavour ? goodsId(tenant, main[0], main[1]) : undefined,
    multiflavorName: flavour,
    unitList,
    isPackingRation: traits.includes('byMeasure'),
    isEnableExpiration: traits.includes('batches'),
    isNewGoods: traits.includes('new'),
    isMaterialGood: traits.includes('material'),
    shelfLifeDays: traits.includes('perishable') ? 65 : 180,
    picture: pictures[unitList[0].unitName] ?? 'carton',
    smallUnit: unitList[0].unitName,
    defaultSaleUnit: unitList.at(-1)!.unitType,
    busiState: 1,
    ...traits.includes('batches') && { expirationType: 1, expirationValue: 6, warningDays: 30 },
    materialList: companionsOf(tenant, name),
    isNewcomer: traits.includes('newcomer'),
    createName: '王建国',
    createTime: '2024-03-01 09:00:00',
    ...special[name],
  }
}

function companionsOf(tenant: Tenant, name: string): Material[] {
  if (!companions[name])
    return []
  const [quantity, other, specs] = companions[name]
  return [{ quantity, associatedGoodsId: goodsId(tenant, other, specs), associatedGoodsName: other, associatedGoodsQuantity: 1 }]
}

/** Whether one of its units has this barcode; `code` may be a part of it. */
function hasBarcode({ unitList }: GoodsItem, code: string): boolean {
  return unitList.some(({ barcode }) => barcode?.includes(code))
}

/** Whether `keywords` is the whole barcode of one of its units, as a scanner gives it. */
export function isScanned({ unitList }: GoodsItem, keywords?: string): boolean {
  return Boolean(keywords) && unitList.some(({ barcode }) => barcode === keywords!.trim())
}

/** The `scene` by which the goods pages ask for their list: the newest come first, and flavours stand behind their main goods. */
export const MASTER_DATA = 10

const MARKS = ['isNewGoods', 'isEnableExpiration', 'isSeasonal', 'isMultiflavor', 'isMaterialGood'] as const

const hasText = containedIn<GoodsItem>('name', 'code', 'goodsSpecs', 'remarks')

export const goodsOf = belongingTo((tenant: Tenant): Records<GoodsItem> => new Records(samples.map((sample, index) => goods(tenant, sample, index)), {
  addsLast: true,
  filters: {
    keywords(goods, wanted, data) {
      const behind = goods.isMultiflavor && data.scene === MASTER_DATA ? goodsOf(tenant).rows.filter(({ mainGoodsId }) => mainGoodsId === goods.id) : []
      return hasText(goods, wanted, data) || [goods, ...behind].some(each => hasBarcode(each, String(wanted).trim()))
    },
    status: equalTo('isStop'),
    fullIdPath: filedUnder(tenant, 'goodsKinds', 'goodsKindsId'),
    goodsKindsIds: equalTo('goodsKindsId'),
    kindsIds: filedUnder(tenant, 'goodsKinds', 'goodsKindsId'),
    brandIds: equalTo('brandId'),
    busiState: ({ busiState }, wanted) => among(wanted, busiState),
    ...Object.fromEntries(MARKS.map(mark => [mark, (goods: GoodsItem, wanted: unknown) => Boolean(goods[mark]) === Boolean(wanted)])),
    isAssociatedMaterial: ({ materialList }) => Boolean(materialList?.length),
    mainGoodsId: ({ mainGoodsId }, wanted) => Number(wanted) === 0 ? !mainGoodsId : mainGoodsId === wanted,
    labels: ({ isNewGoods, isEnableExpiration, isMultiflavor, isMaterialGood }, wanted) =>
      [wanted].flat().some(label => ({ 1: isNewGoods, 2: isEnableExpiration, 4: isMultiflavor, 5: isMaterialGood })[Number(label)]),
  },
  sorts: { createTime: ({ createTime }) => createTime, code: ({ code }) => code, kindName: ({ kindName }) => kindName, brandName: ({ brandName }) => brandName },
}))
