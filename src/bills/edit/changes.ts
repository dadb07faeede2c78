import type { Bill } from '@/api/bill'
import { omit, pick } from 'es-toolkit'
import { contentOf } from '@/common/utils/content'

/** The customer pays online whenever he likes: that is no change of the bill. */
const PAY_STATE = ['payStatus', 'payStatusName', 'payOrderId'] as const

/** What a save would send, to compare. A bill has changed when that has. */
export function contentOfBill({ billPayment = [], ...rest }: Bill): string {
  return contentOf([rest, billPayment.map(line => omit(line, PAY_STATE))])
}

/** The payments of an edited bill, as far as the stored one says they are. */
export function withPayStates(edited: Bill, { billPayment: stored = [], billPayState }: Bill): Partial<Bill> {
  const billPayment = (edited.billPayment ?? []).flatMap((line) => {
    const now = stored.find(({ id }) => id === line.id)
    return line.id && !now ? [] : { ...line, ...pick(now ?? line, PAY_STATE) }
  })
  return { billPayState, billPayment }
}
