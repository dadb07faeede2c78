import type { LocationResult } from '@/common/utils/location'
import { getLocation } from '@/common/utils/location'
import { offerSettings } from '@/common/utils/plugin'
import { toast } from '@/common/utils/toast'
import { prepareAlbum } from '@/platform/rights'
import { isWeb } from '@/platform/system'

interface Photo {
  path: string
  /** In bytes. */
  size: number
}

export interface PhotoPlace extends Pick<LocationResult, 'latitude' | 'longitude'> {
  address: string
}

/** Android refuses its camera and its album in the same words. With this code it means the camera. */
const CAMERA_REFUSED = 11

/** The right that was refused. Nothing for another failure, and for an iPhone's album: there the system itself tells the user. */
function refusedRight({ errMsg, code }: UniApp.GeneralCallbackResult & { code?: number }) {
  if (errMsg === 'chooseImage:fail No filming permission')
    return 'cameraAuthorized'
  if (errMsg === 'chooseImage:fail No Permission')
    return code === CAMERA_REFUSED ? 'cameraAuthorized' : 'albumAuthorized'
  return undefined
}

/** Lets the user take or pick pictures; none when he cancels. */
export async function choosePhotos(options: UniApp.ChooseImageOptions): Promise<Photo[]> {
  if (options.sourceType?.includes('album'))
    await prepareAlbum()
  try {
    const { tempFiles } = await uni.chooseImage(options)
    return tempFiles as Photo[]
  }
  catch (failure) {
    const right = refusedRight(failure as UniApp.GeneralCallbackResult)
    if (right)
      offerSettings(right)
    return []
  }
}

/** Phones hand out a picture from the album by its own address, but only if it was picked alone. */
export function isFromAlbum(photos: Photo[]): boolean {
  return photos.length === 1 && photos[0].path.startsWith('file://')
}

/** Where the phone is, if its address is known. A browser knows none: its question for permission would only delay the picture. */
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
