import dayjs from 'dayjs'

export const DATE = 'YYYY-MM-DD'
export const TIME = 'YYYY-MM-DD HH:mm:ss'

/** So many days after today; before it when below 0. */
export const day = (offset = 0) => dayjs().add(offset, 'day').format(DATE)

export const dateOf = (time: string) => time.slice(0, 10)

export const daysSince = (time: string) => dayjs(day()).diff(dateOf(time), 'day')

/** How long ago a day was, in words. */
export function agoText(time: string): string {
  const days = daysSince(time)
  return ['今天', '昨天'][days] ?? `${days}天前`
}

export function durationText(seconds: number): string {
  const [hours, minutes] = [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60]
  if (hours)
    return `${hours}小时${minutes}分钟`
  return minutes ? `${minutes}分钟` : `${seconds}秒`
}
