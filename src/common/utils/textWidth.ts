/** How wide a text is drawn, in digits of the same size. Chinese letters and "￥" fill a whole square. */
export function widthInDigits(text: number | string): number {
  return [...String(text)].reduce((width, letter) => width + (letter > '~' ? 1.7 : 1), 0)
}

/** A text of more than `limit` characters is cut there and ends in "...". */
export function truncateString(text: string, limit: number): string {
  const characters = [...text]
  return characters.length > limit ? `${characters.slice(0, limit).join('')}...` : text
}
