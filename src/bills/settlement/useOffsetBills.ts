import type { UsedBill } from './rules/offset'
import type { Named, Offset } from './types'
import type { PaymentLine } from '@/api/bill'
import { navigateTo } from '@/common/utils/navigation'
import { offsetLines, usedBills } from './rules/offset'

const PAGE = '/pages/components/offsetBill/components/index'

interface OffsetChoice {
  offset: Offset
  /** The bill that is paid. */
  billId: string
  party: Named
  /** Takes the party's place where the offset is by unit. */
  unit?: Named
  chosen: PaymentLine[]
}

/** The way to the page where open bills are chosen. What they pay comes back as payment lines. */
export function useOffsetBills(choice: () => OffsetChoice, take: (lines: PaymentLine[]) => void) {
  /** With an amount the server spreads it over the bills first. */
  return (spread?: { amount: string, type: string }) => {
    const { offset, billId, party, unit, chosen } = choice()
    const { title, kind, party: comegoType, cat } = offset
    const params = {
      title,
      billId,
      billCatEnum: cat,
      offsetKind: kind,
      comegoType,
      comegoId: (unit ?? party).id,
      comegoName: (unit ?? party).name,
      isChooseOther: Boolean(unit),
      value: { checkList: usedBills(chosen, offset) },
      ...spread && { autoMode: true, modeAmount: spread.amount, modeType: spread.type },
    }
    const save = ({ checkList }: { checkList: UsedBill[] }) => take(offsetLines(checkList, offset, chosen, unit))
    navigateTo(`${PAGE}?params=${encodeURIComponent(JSON.stringify(params))}`, { events: { save } })
  }
}
