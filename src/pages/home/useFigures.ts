import type { SaleBoard } from '@/api/common'
import { getSaleData } from '@/api/common'
import { useHomeData } from './useHomeData'

const TODAY = 10
const THIS_MONTH = 20

/** The figures of the sale board. */
export function useFigures() {
  const figuresOf = (range: number) => useHomeData<SaleBoard>(
    // What an answer leaves out stays as it was.
    async before => ({ ...before, ...await getSaleData(range) }),
    // Otherwise the tab's first show, right after this, would ask for the same figures again.
    { oneAtATime: true },
  ).data

  return { today: figuresOf(TODAY), thisMonth: figuresOf(THIS_MONTH) }
}
