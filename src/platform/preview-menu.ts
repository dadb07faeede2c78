import type { PictureMenu } from './picture-menu'

const HOLD = 500
const SLOP = 10

let menu: PictureMenu | undefined
let layer: HTMLElement | undefined

/**
 * The web build's preview of pictures has no menu; here it gets one, opened by a long press or a
 * right click. Without a menu the browser's own stays, which can save the picture.
 */
export function offerMenu(wanted?: PictureMenu): void {
  menu = wanted
  if (layer)
    return
  // The web build draws its preview into the element of this name, once there is one.
  layer = document.body.appendChild(document.createElement('div'))
  layer.id = 'u-a-p'
  listen(layer)
}

function listen(preview: HTMLElement) {
  let timer: ReturnType<typeof setTimeout>
  let start: Touch
  let isHeld = false

  preview.addEventListener('touchstart', ({ touches: [touch] }) => {
    start = touch
    isHeld = false
    clearTimeout(timer)
    if (!menu)
      return
    timer = setTimeout(() => {
      isHeld = true
      open()
    }, HOLD)
  }, { passive: true })
  preview.addEventListener('touchmove', ({ touches: [touch] }) => {
    if (Math.hypot(touch.clientX - start.clientX, touch.clientY - start.clientY) > SLOP)
      clearTimeout(timer)
  }, { passive: true })
  preview.addEventListener('touchend', (event) => {
    clearTimeout(timer)
    // Else the press would end in a click on the menu that has opened under the finger.
    if (isHeld)
      event.preventDefault()
  })
  preview.addEventListener('contextmenu', (event) => {
    if (!menu)
      return
    event.preventDefault()
    if ((event as PointerEvent).pointerType === 'mouse')
      open()
  })
}

function open() {
  const { items, color, choose } = menu!
  const index = [...layer!.querySelectorAll('img')].findIndex(isInView)
  uni.showActionSheet({
    itemList: items,
    itemColor: color,
    success: ({ tapIndex }) => choose(items[tapIndex], index),
    fail() {},
  })
}

function isInView(picture: Element): boolean {
  const { left, right } = picture.getBoundingClientRect()
  const middle = (left + right) / 2
  return middle > 0 && middle < innerWidth
}
