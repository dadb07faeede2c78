import type { Option } from '@/composables/records/fields'

/** The word lists of the units. */
export const SMALL_UNIT = 'good_unit_min'
export const MID_UNIT = 'good_unit_mid'
export const BIG_UNIT = 'good_unit_max'

export const SMALL_TYPE = 0
export const BIG_TYPE = 1
export const MID_TYPE = 2

export const busiState: Option[] = [{ id: 1, name: '正常' }, { id: -1, name: '停进' }, { id: -2, name: '停售' }]

export const SHELF_LIFE_UNITS: Option[] = [{ id: 0, name: '天' }, { id: 1, name: '月' }, { id: 2, name: '年' }]

export const MultiflavorTip = '开启多口味，会清空单位、条码、重量、体积、运费、下车费等信息，是否继续?'
export const DeleteSubGoodsTip = '口味时，会清空口味下的图片、条码、重量、体积、价格、期初等信息，是否继续？'

export const LINK_HINT = '编辑任一数值会导致联动'

/** Told when goods have been added or changed. */
export const GOODS_CHANGED = 'goods_changed'

export const EDIT_PAGE = '/pages/good/addEdit/addEdit'

export const helpContent = [
  ['1.基础信息/物料商品:', '非主营性质的辅助物料，标记后可在智能补货、盘点等业务中排除'],
  ['2.价格管理/展示毛利:', '有成本价，毛利率 =(价格-成本价)/价格X100%;无成本价，由参考采购价代替'],
  ['3.辅助信息/新商品:', '在设置的截止日前，商品信息将带有新品的标记，销售开单时可主动推荐'],
  ['4.辅助信息/季节商品:', '在设置的起止日期内，商品信息将带有季节商品的标记换季需要采购时系统将主动提醒'],
].map(([heading, text]) => `<p style="font-weight:600;color:#182948">${heading}</p><p style="margin-bottom:8px;color:#8896B0">${text}</p>`).join('')
