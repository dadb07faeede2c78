import BigNumber from 'bignumber.js'

type Figure = number | string | undefined

/** Rounds without the app's own functions, as the app's figures are checked against these. Halves go away from zero. */
export function rounded(value: Figure, decimals = 2): number {
  return new BigNumber(value || 0).decimalPlaces(decimals, BigNumber.ROUND_HALF_UP).toNumber()
}

export function times(decimals: number, ...factors: Figure[]): number {
  return factors.reduce<BigNumber>((product, factor) => product.times(factor || 0), new BigNumber(1))
    .decimalPlaces(decimals, BigNumber.ROUND_HALF_UP)
    .toNumber()
}

export function sumOf<T>(rows: T[] = [], amountOf: (row: T) => Figure): number {
  return rows.reduce((sum, row) => sum.plus(amountOf(row) || 0), new BigNumber(0)).toNumber()
}
