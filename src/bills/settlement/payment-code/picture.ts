import type { ComponentPublicInstance } from 'vue'
import { delay } from 'es-toolkit'

export const PICTURE = { width: 260, height: 400 }

interface Content {
  customer: string
  billNo: string
  amount: string
  hint: string
  /** The file of the drawn code. */
  code: string
  codeSize: number
}

/** Some phones say that a canvas is drawn before it is. */
const SETTLE = 500

const MARGIN = 10

/** Draws the code on a sheet with customer, bill and amount, and resolves with the path of the picture. */
export async function drawPicture(canvasId: string, component: ComponentPublicInstance | null, { customer, billNo, amount, hint, code, codeSize }: Content): Promise<string> {
  const context = uni.createCanvasContext(canvasId, component)
  context.setFillStyle('#FFFFFF')
  context.fillRect(0, 0, PICTURE.width, PICTURE.height)
  context.setTextAlign('center')

  const lines: [text: string, color: string, fontSize: number, y: number][] = [
    [customer, '#999999', 16, 30],
    [billNo, '#000000', 14, 55],
    [amount, '#3291F8', 28, 100],
    [hint, '#000000', 15, 140],
  ]
  for (const [text, color, fontSize, y] of lines) {
    context.setFillStyle(color)
    context.setFontSize(fontSize)
    context.fillText(text, PICTURE.width / 2, y, PICTURE.width - 2 * MARGIN)
  }

  context.drawImage(code, (PICTURE.width - codeSize) / 2, 155, codeSize, codeSize)
  await new Promise<void>(resolve => context.draw(false, () => resolve()))
  await delay(SETTLE)
  return new Promise((success, fail) => uni.canvasToTempFilePath({
    canvasId,
    destWidth: PICTURE.width,
    destHeight: PICTURE.height,
    fileType: 'jpg',
    quality: 1,
    success: ({ tempFilePath }) => success(tempFilePath),
    fail,
  }, component))
}
