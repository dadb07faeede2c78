/** The periods that the back end works out itself, and a custom one. */
export const RANGE = {
  TODAY: '10',
  THIS_MONTH: '20',
  LAST_MONTH: '40',
  THIS_WEEK: '45',
  YESTERDAY: '50',
  LAST_30_DAYS: '55',
  LAST_90_DAYS: '56',
  LAST_180_DAYS: '57',
  LAST_365_DAYS: '58',
  UNLIMITED: '90',
  CUSTOM: '99',
}

const twoDigits = (part: number) => String(part).padStart(2, '0')

/** Writes a moment by a template: {y} year, {m} month, {d} day, {h} hour, {i} minute, {s} second. */
export function parseTime(at: Date, template = '{y}-{m}-{d} {h}:{i}:{s}'): string {
  const parts: Record<string, number> = {
    y: at.getFullYear(),
    m: at.getMonth() + 1,
    d: at.getDate(),
    h: at.getHours(),
    i: at.getMinutes(),
    s: at.getSeconds(),
  }
  return template.replace(/\{([ymdhis])\}/g, (_, name: string) => twoDigits(parts[name]))
}

/** A text of more than `limit` characters is cut there and ends in "...". */
export function truncateString(text: string, limit: number): string {
  const characters = [...text]
  return characters.length > limit ? `${characters.slice(0, limit).join('')}...` : text
}

function day(year: number, month: number, date: number): string {
  return parseTime(new Date(year, month, date), '{y}-{m}-{d}')
}

/** The first and the last day of a range, for pages that must send it as a custom one. */
export function getBeginEndTime(range: unknown): { start?: string, end?: string } {
  const now = new Date()
  const [year, month, date] = [now.getFullYear(), now.getMonth(), now.getDate()]
  const ago = (days: number) => day(year, month, date - days)
  switch (range) {
    case RANGE.YESTERDAY: return { start: ago(1), end: ago(1) }
    case RANGE.THIS_MONTH: return { start: day(year, month, 1), end: day(year, month + 1, 0) }
    case RANGE.LAST_MONTH: return { start: day(year, month - 1, 1), end: day(year, month, 0) }
    case RANGE.LAST_90_DAYS: return { start: ago(90), end: ago(0) }
    case RANGE.LAST_180_DAYS: return { start: ago(180), end: ago(0) }
    case RANGE.LAST_365_DAYS: return { start: ago(365), end: ago(0) }
    default: return {}
  }
}
