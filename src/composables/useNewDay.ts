import { getYearMonthDate } from '@/common/utils/timer'
import { useArrival } from './useArrival'

/** Runs when the user comes to the page on another day, until that has an answer: what the page calls today was yesterday. */
export function useNewDay(renew: () => boolean | Promise<boolean>) {
  let day = getYearMonthDate()
  useArrival(async () => {
    const today = getYearMonthDate()
    if (today !== day && await renew())
      day = today
  })
}
