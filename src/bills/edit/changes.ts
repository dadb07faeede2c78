import type { Bill } from '@/api/bill'
import { pick } from 'es-toolkit'
import { PAY_STATE } from '../trade/versions'

/** The payments of an edited bill, as far as the stored one says they are. */
export function withPayStates(edited: Bill, { billPayment: stored = [], billPayState }: Bill): Partial<Bill> {
  const billPayment = (edited.billPayment ?? []).flatMap((line) => {
    const now = stored.find(({ id }) => id === line.id)
    return line.id && !now ? [] : { ...line, ...pick(now ?? line, PAY_STATE) }
  })
  return { billPayState, billPayment }
}
