import type { Line, OfferedGoods } from '@/api/bill'
import { uniqBy } from 'es-toolkit'
import { fileUrl } from '@/common/config/constants'
import { previewPictures } from '@/platform/picture'

type Pictured = Partial<Pick<OfferedGoods, 'defaultImage' | 'imageList'>>
type Coded = Partial<Pick<OfferedGoods, 'barcode' | 'code' | 'goodsSpecs'>>

export function thumbnailOf({ defaultImage, imageList }: Pictured): string | undefined {
  return (defaultImage ?? imageList?.[0])?.thUrl
}

/** Shows the pictures of a goods large, the main one first. False: it has none. */
export function previewGoods({ defaultImage, imageList }: Pictured): boolean {
  const pictures = uniqBy([...defaultImage ? [defaultImage] : [], ...imageList ?? []], ({ thUrl }) => thUrl)
  const urls = pictures.map(({ url, thUrl }) => fileUrl(url || thUrl)).filter(Boolean)
  if (urls.length)
    previewPictures({ urls, current: 0 })
  return urls.length > 0
}

/** The line below the name of a goods, as far as the user wants to see it. */
export function codesOf({ barcode, code, goodsSpecs }: Coded, shown = { barcode: true, code: true, spec: true }): string {
  return [shown.barcode && barcode, shown.code && code, shown.spec && goodsSpecs].filter(Boolean).join(' ')
}

/** The id of the goods that a flavour belongs to. Goods that are no flavour give their own: for them the server may write -1. */
export function mainGoodsOf({ mainGoodsId, goodsId }: Pick<Line, 'mainGoodsId' | 'goodsId'>): string {
  return mainGoodsId && String(mainGoodsId) !== '-1' ? mainGoodsId : goodsId
}
