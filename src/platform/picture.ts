import type { PictureMenu } from './picture-menu'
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

/** Puts a picture into the album; a browser downloads it. */
export async function savePicture(path: string, name = 'picture.jpg'): Promise<void> {
  // #ifdef APP-PLUS
  await uni.saveImageToPhotosAlbum({ filePath: path })
  // #endif
  // #ifdef H5
  const link = document.createElement('a')
  Object.assign(link, { href: path, download: name, target: '_blank' })
  link.click()
  // #endif
}
