import { getYearMonthDate } from '@/common/utils/timer'
import { useArrival } from './useArrival'

/**
 * `renew` runs when the user comes to the page on another day, since what the page calls today was yesterday. If it fails,
 * it runs again the next time. `arrive` runs when he comes to the page on the same day.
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
