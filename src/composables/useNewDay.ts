import { getYearMonthDate } from '@/common/utils/timer'
import { useArrival } from './useArrival'

/**
 * Runs when the user comes to the page on another day, until that has an answer: what the page calls today was yesterday.
 * `arrive` runs when he comes to it on the same one.
 */
export function useNewDay(renew: () => boolean | Promise<boolean>, arrive?: () => void) {
  let day = getYearMonthDate()
  useArrival(async () => {
    const [before, today] = [day, getYearMonthDate()]
    if (today === before)
      return arrive?.()
    // Android hides the page while it asks for a right, say, and shows it again: that is no second arrival.
    day = today
    if (!await renew())
      day = before
  })
}
