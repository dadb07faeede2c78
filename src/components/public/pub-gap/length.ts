/** A length as components take it: a number of px, or text with a unit of its own. */
export type Length = number | string

const RPX = /^\s*(-?[\d.]+)rpx\s*$/

/** Writes a length as CSS, which knows no rpx: these become px. */
export function toCss(length: Length): string {
  const [, rpx] = RPX.exec(String(length)) ?? []
  if (rpx !== undefined)
    return `${uni.upx2px(Number(rpx))}px`
  return isPlainNumber(length) ? `${length}px` : String(length)
}

/** The number of px in a length; any other unit than rpx counts by its number. */
export function toPx(length: Length): number {
  return Number.parseFloat(toCss(length)) || 0
}

function isPlainNumber(length: Length): boolean {
  return String(length).trim() !== '' && Number.isFinite(Number(length))
}
