/** How wide a text is drawn, in digits of the same size. Chinese letters and "￥" fill a whole square. */
export function widthInDigits(text: number | string): number {
  return [...String(text)].reduce((width, letter) => width + (letter > '~' ? 1.7 : 1), 0)
}
