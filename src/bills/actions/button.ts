import type { ActedBill, Acting, Outcome } from './useActing'
import type { BillKey } from '@/api/bill'
import { askUser } from '@/common/utils/plugin'

export interface Look {
  text: string
  icon?: string
  color?: string
}

/** It does its own work: nobody has to tell one button from another. */
export interface Button<Page> extends Look {
  run: (page: Page) => unknown
}

/** What the bottom of a bill's page offers: one step forward, and a few beside it. */
export interface Bar<Entry extends Look> {
  main?: Entry
  sub: Entry[]
}

/** What the usual button needs of its page. */
interface ActedPage<B extends ActedBill = ActedBill> extends Pick<Acting, 'act' | 'moveOn'> {
  bill: B
}

interface Steps<Page> {
  /** Asked before it is done. */
  asks?: (page: Page) => string
  /** What is sent besides the bill's id, number and category. */
  key?: (page: Page) => Partial<BillKey>
  /** Where it leads once the server has agreed. Without an outcome it has seen to that itself. */
  after: (page: Page) => Outcome | void
}

export function keyOf({ id, billNo, billCatId }: ActedBill): BillKey {
  return { billId: id, billNo, billCatId }
}

/** The usual button: it sends the bill's key to the action at `subUrl`. */
export function act<Page extends ActedPage>({ subUrl, text, icon, color }: Look & { subUrl: string }, { asks, key, after }: Steps<Page>): Button<Page> {
  async function run(page: Page) {
    if (asks && !await askUser({ content: asks(page) }))
      return
    await page.act({ ...keyOf(page.bill), ...key?.(page) }, subUrl, () => {
      const outcome = after(page)
      if (outcome)
        page.moveOn(outcome)
    })
  }
  return { text, icon, color, run }
}
