import type { Bill } from '@/api/bill'
import { cloneDeep, omit, pick } from 'es-toolkit'
import { toRaw } from 'vue'
import { fingerprint } from '@/common/utils/fingerprint'

/** The customer pays online whenever he likes: that is no change of the bill. */
const PAY_STATE = ['payStatus', 'payStatusName', 'payOrderId'] as const

/** What a save would send, to compare. A bill has changed when that has. */
export function contentOf({ billPayment = [], ...rest }: Bill): string {
  return JSON.stringify([rest, billPayment.map(line => omit(line, PAY_STATE))])
}

const TYPED = ['goodsId', 'unitType', 'unitQuantity', 'unitAmount', 'isGift', 'returnReason', 'remarks'] as const

const typedIn = ({ billDetail = [], remarks }: Bill) => fingerprint([billDetail.map(line => pick(line, TYPED)), remarks])

/** What was typed on the phone after this very bill had been sent, and its answer was lost; nothing when the server has it all. */
export function typedSince(stored: Bill, onPhone: Bill): Partial<Bill> | undefined {
  return typedIn(stored) === typedIn(onPhone) ? undefined : cloneDeep(pick(toRaw(onPhone), ['billDetail', 'remarks']))
}

/** The payments of an edited bill, as far as the stored one says they are. */
export function withPayStates(edited: Bill, { billPayment: stored = [], billPayState }: Bill): Partial<Bill> {
  const billPayment = (edited.billPayment ?? []).flatMap((line) => {
    const now = stored.find(({ id }) => id === line.id)
    return line.id && !now ? [] : { ...line, ...pick(now ?? line, PAY_STATE) }
  })
  return { billPayState, billPayment }
}
