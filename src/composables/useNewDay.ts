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
    // Set before `renew` has ended: Android may hide and show the page meanwhile, to ask for a permission. That must not start it again.
    day = today
    if (!await renew())
      day = before
  })
}
