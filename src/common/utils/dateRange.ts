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
