import type { Option } from './fields'

/** How customers and chains settle. */
export const SETTLEMENT = { CASH: 0, PERIOD: 1, MONTHLY: 2 }

interface Settling {
  settlementMethod?: number | string
}

export const hasPeriod = ({ settlementMethod }: Settling) => Number(settlementMethod) === SETTLEMENT.PERIOD
export const isMonthly = ({ settlementMethod }: Settling) => Number(settlementMethod) === SETTLEMENT.MONTHLY

const DAYS = Array.from({ length: 31 }, (_, index): Option => ({ id: String(index + 1), name: String(index + 1) }))

export const monthDay = () => DAYS
