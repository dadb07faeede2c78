import { isEqual, omit } from 'es-toolkit'

/** A mainland mobile number, as text or number. */
export function isMobile(value: unknown): boolean {
  return /^1\d{10}$/.test(String(value))
}

/** Neither missing nor left empty; 0 is a value too. */
export function isPresent<Value>(value: Value): value is NonNullable<Value> {
  return value !== undefined && value !== null && value !== ''
}

/** Fields of a filter that only repeat the choice of another field, with its label. */
const NAMES = ['selectedDateTypeItem', 'selectedDateRangeItem']

const isOrder = (chosen: unknown) => typeof chosen === 'object' && chosen !== null && 'asc' in chosen

/**
 * Whether a filter lets in less than a wider one. What is missing, empty or switched off narrows
 * nothing, and neither does an order.
 */
export function isNarrower(filter: unknown, wider: unknown): boolean {
  if (Array.isArray(filter))
    return filter.some(chosen => !isOrder(chosen)) && !isEqual(filter, wider)
  if (typeof filter === 'object' && filter !== null)
    return Object.entries(omit(filter as Record<string, unknown>, NAMES)).some(([field, chosen]) => isNarrower(chosen, (wider as Record<string, unknown> | undefined)?.[field]))
  return isPresent(filter) && filter !== false && filter !== wider
}
