import type { PersonalSetup } from '@/api/common'
import type { Figure, OperatingProfitRow } from '@/api/reportModel'
import { readJson } from '@/common/utils/json'

export const PROFIT = 0
export const INCOME = 1
export const EXPENSES = 2

export const getFeeProportionParams = () => ({ setupKind: 6, code: 'operatingProfitFeeProportion' })

export function ratioSetup(key: number): PersonalSetup {
  return { ...getFeeProportionParams(), configDetail: JSON.stringify([{ key, perms: 'app:operating:profi:report' }]) }
}

/** The type of ratio that the user has saved as his choice; undefined if there is none. */
export function ratioTypeIn(setup?: PersonalSetup | null): number | undefined {
  const chosen = readJson<{ key?: unknown }[]>(setup?.configDetail)?.[0]
  return chosen ? Number(chosen.key) || 1 : undefined
}

/** A change without its sign, which the arrow shows. */
export function getRatioAbs(change: Figure): Figure {
  const size = Math.abs(Number.parseFloat(String(change)))
  if (Number.isNaN(size))
    return change
  return String(change).includes('%') ? `${size}%` : size
}

const UNKNOWN = { currentAmount: '-', currentRatio: '-', changesInAmount: '-', changesInRatio: '-' }

export function blockOf(rows: OperatingProfitRow[], kind: number) {
  const own = rows.filter(({ dataKinds }) => Number(dataKinds) === kind)
  return {
    total: { ...UNKNOWN, ...own.find(({ rowDataType }) => Number(rowDataType) === 1) } as Partial<OperatingProfitRow>,
    items: own.filter(({ rowDataType }) => Number(rowDataType) === 0),
  }
}
