import type { Addition } from './fields'
import type { Saved } from './useRecordForm'
import { goBack } from '@/common/utils/navigation'
import { storage } from '@/common/utils/storage'

export const BRAND_DATA = 'goods_brand_data'
export const CATEGORY_DATA = 'goods_category_data'

export const NEW_BRAND: Addition = { right: 'bsd:goods:brand:new', url: '/pages/components/brand/add?setBack=true', storageKey: BRAND_DATA }
export const NEW_CATEGORY: Addition = { right: 'bsd:goods:new', url: '/pages/components/category/add?setBack=true', storageKey: CATEGORY_DATA }

/** What the page of an addition does once it has saved. It stays open unless a form waits for it. */
export function handBack({ storageKey }: Addition) {
  return ({ model, address, cheer, leave }: Saved<object, unknown>) => {
    storage.set(storageKey, { ...model })
    if (address.setBack === 'true')
      leave(() => goBack())
    else
      cheer()
  }
}
