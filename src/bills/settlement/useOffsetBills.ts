import type { UsedBill } from './rules/offset'
import type { Named, Offset } from './types'
import type { PaymentLine } from '@/api/bill'
import type { OffsetQuery } from '@/api/offsetBill'
import type { AnsweringPage } from '@/composables/useHandOver'
import { useHandOver } from '@/composables/useHandOver'
import { offsetLines, usedBills } from './rules/offset'

/** The parameters of the page where open bills are chosen. */
export interface OffsetParams extends OffsetQuery {
  value?: { checkList?: UsedBill[] }
  readOnly?: boolean
  /** Spreads `modeAmount` over the bills at once, in the order `modeType`. */
  autoMode?: boolean
  modeAmount?: string
  modeType?: string
}

export const OFFSET_PAGE: AnsweringPage<{ params: OffsetParams }, { amount: number, checkList: UsedBill[] }> = {
  page: '/pages/components/offsetBill/components/index',
  event: 'save',
  isPrivate: true,
}

interface OffsetChoice {
  offset: Offset
  /** The bill that is paid. */
  billId: string
  party: Named
  /** The dealing unit whose bills are offered, in place of the party's. */
  unit?: Named
  /** The lines that the form has by now. Without them the page begins with what the server has stored for the bill. */
  chosen?: PaymentLine[]
}

/** The way to the page where open bills are chosen. What they pay comes back as payment lines. */
export function useOffsetBills(choice: () => OffsetChoice, take: (lines: PaymentLine[]) => void) {
  let asked: OffsetChoice
  const open = useHandOver(OFFSET_PAGE, ({ checkList }) => {
    const { offset, chosen, unit } = asked
    take(offsetLines(checkList, offset, chosen, unit))
  })

  /** `spread`: an amount that the server first spreads over the open bills, and in which order. */
  return (spread?: { amount: string, type: string }) => {
    asked = choice()
    const { offset, billId, party, unit, chosen } = asked
    const { kind, party: comegoType, cat } = offset
    const params = {
      billId,
      billCatEnum: cat,
      offsetKind: kind,
      comegoType,
      comegoId: (unit ?? party).id,
      comegoName: (unit ?? party).name,
      isChooseOther: Boolean(unit),
      value: chosen && { checkList: usedBills(chosen, offset) },
      ...spread && { autoMode: true, modeAmount: spread.amount, modeType: spread.type },
    }
    open({ params })
  }
}
