import type { LocationResult } from '@/common/utils/location'
import { getLocation } from '@/common/utils/location'
import { showModal } from '@/common/utils/plugin'
import { toast } from '@/common/utils/toast'
import { openAppSettings } from '@/platform/rights'
import { isWeb } from '@/platform/system'

interface Photo {
  path: string
  /** In bytes. */
  size: number
}

export interface PhotoPlace extends Pick<LocationResult, 'latitude' | 'longitude'> {
  address: string
}

/** Lets the user take or pick pictures; none when he cancels. */
export async function choosePhotos(options: UniApp.ChooseImageOptions): Promise<Photo[]> {
  try {
    const { tempFiles } = await uni.chooseImage(options)
    return tempFiles as Photo[]
  }
  catch (failure) {
    if ((failure as UniApp.GeneralCallbackResult).errMsg === 'chooseImage:fail No Permission') {
      showModal({
        title: '提示',
        content: '获取相册权限失败, 是否前往设置？',
        confirmText: '去设置',
        success: ({ confirm }) => confirm && openAppSettings(),
      })
    }
    return []
  }
}

/** Phones hand out a picture from the album by its own address, but only a single one. */
export function isFromAlbum(photos: Photo[]): boolean {
  return photos.length === 1 && photos[0].path.startsWith('file://')
}

/** Where the phone is; nothing where no address is known. A browser knows none: it would only hold the picture up with its question. */
export async function findPlace(): Promise<PhotoPlace | undefined> {
  if (isWeb())
    return undefined
  const fix = await getLocation(true)
  if (!fix)
    toast('获取定位失败')
  if (!fix || !fix.address)
    return undefined
  const { latitude, longitude, addressDetail, address: { poiName } } = fix
  return { latitude, longitude, address: addressDetail + (poiName ? `(${poiName})` : '') }
}
