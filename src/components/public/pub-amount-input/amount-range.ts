export interface AmountRange {
  lowValue: number | string
  highValue: number | string
}

export type RangeEnd = keyof AmountRange

/** What a field holds once the user has left it: rounded, and not past the other end of the range. */
export function settledValue(range: AmountRange, left: RangeEnd, decimals: number): number | string {
  const { lowValue, highValue } = range
  if (range[left] === '')
    return ''
  const isCrossed = highValue !== '' && lowValue !== '' && Number(lowValue) > Number(highValue)
  const value = isCrossed ? range[left === 'lowValue' ? 'highValue' : 'lowValue'] : range[left]
  return Number(Number(value).toFixed(decimals))
}
