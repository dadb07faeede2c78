import { onShow } from '@dcloudio/uni-app'
import { shallowRef } from 'vue'
import { storage } from '@/common/utils/storage'

/** Switches that the user sets for a page; kept on the phone. */
export interface Settings<Key extends string> {
  key: string
  page: string
  switches: { key: Key, text: string, isOn: boolean }[]
}

export function readSettings<Key extends string>({ key, switches }: Settings<Key>): Record<Key, boolean> {
  const stored = storage.peek<Record<Key, boolean>>(key)
  return Object.fromEntries(switches.map(({ key, isOn }) => [key, stored ? Boolean(stored[key]) : isOn])) as Record<Key, boolean>
}

/** The user's switches, read again whenever the page shows. */
export function useSettings<Key extends string>(settings: Settings<Key>) {
  const current = shallowRef(readSettings(settings))
  onShow(() => {
    current.value = readSettings(settings)
  })
  return current
}

export function switchesOf<Key extends string>(texts: Record<Key, string>, isOn = true): Settings<Key>['switches'] {
  return (Object.keys(texts) as Key[]).map(key => ({ key, text: texts[key], isOn }))
}

export const FORM_SWITCHES = switchesOf({
  showBillNo: '显示单据编号',
  showBusinessTime: '显示业务日期',
  showSummary: '显示摘要',
  showRemarks: '显示备注',
  showUpload: '显示附件',
})

export const GOODS_SWITCHES = switchesOf({
  showGoodsImg: '显示商品图片',
  showGoodsLabel: '显示商品标签',
  showGoodsName: '显示商品名称',
  showGoodsBarcode: '显示商品条码',
  showGoodsCode: '显示商品编码',
  showGoodsSpecs: '显示商品规格',
  showGoodsStock: '显示商品库存',
})

/** What a card shows of its goods: all that isn't switched off. */
export type GoodsLook = { [key in (typeof GOODS_SWITCHES)[number]['key']]?: boolean }
