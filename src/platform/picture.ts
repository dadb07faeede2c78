import type { PictureMenu } from './picture-menu'
import { dropsDownloads } from './browser'
// #ifdef H5
import { offerMenu } from './preview-menu'
// #endif

interface Preview {
  urls: string[]
  current: number
  indicator?: 'default' | 'number' | 'none'
  loop?: boolean
  /** Opened by a long press. */
  menu?: PictureMenu
}

/** Shows pictures over the whole screen, to be leafed through and zoomed. */
export function previewPictures({ menu, ...preview }: Preview): void {
  // #ifdef H5
  offerMenu(menu)
  // #endif
  uni.previewImage({
    ...preview,
    longPressActions: menu && {
      itemList: menu.items,
      itemColor: menu.color,
      success: ({ index, tapIndex }) => menu.choose(menu.items[tapIndex], index),
    },
  })
}

export function closePreview(): void {
  uni.closePreviewImage({ fail() {} })
}

// #ifdef H5
/** WeChat's menu on a picture can't save one that has an address of this page alone. */
async function dataAddress(path: string): Promise<string> {
  if (!path.startsWith('blob:'))
    return path
  const content = await (await fetch(path)).blob()
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(reader.result as string)
    reader.onerror = reject
    reader.readAsDataURL(content)
  })
}
// #endif

/** Puts a picture into the album; a browser downloads it, or shows it where it drops downloads. `savedText` has the words for it. */
export async function savePicture(path: string, name = 'picture.jpg'): Promise<void> {
  // #ifdef APP-PLUS
  await uni.saveImageToPhotosAlbum({ filePath: path })
  // #endif
  // #ifdef H5
  if (dropsDownloads())
    return previewPictures({ urls: [await dataAddress(path)], current: 0 })
  const link = document.createElement('a')
  Object.assign(link, { href: path, download: name, target: '_blank' })
  link.click()
  // #endif
}

/** What the user reads after `savePicture`: `saved`, unless he has to save the picture himself. */
export function savedText(saved: string): string {
  return dropsDownloads() ? '长按图片可保存或发送' : saved
}
