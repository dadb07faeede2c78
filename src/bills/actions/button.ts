import type { TradeActionKind } from '../core/actions'
import type { ActedBill, Acting, Outcome } from './useActing'
import type { BillKey } from '@/api/bill'
import { askUser } from '@/common/utils/plugin'

export interface Look {
  text: string
  icon?: string
  color?: string
}

/** A button that does its work itself: the page needn't know which one it is. */
export interface Button<Page> extends Look {
  run: (page: Page) => unknown
}

/** The button that opens the edit page of a bill, for users who may save the bill. */
export const EDITING: Look = { text: '修改', icon: 'edit' }

/** What the bottom of a bill's page offers: one step forward, and a few beside it. */
export interface Bar<Entry extends Look> {
  main?: Entry
  sub: Entry[]
}

/** What a button made by `act` needs of its page. */
interface ActedPage<B extends ActedBill = ActedBill> extends Pick<Acting, 'act' | 'moveOn'> {
  bill: B
}

interface Steps<Page> {
  /** What the user is asked first, in place of the action's own question. */
  asks?: (page: Page) => string | undefined
  /** What is sent besides the bill's id, number and category. */
  key?: (page: Page) => Partial<BillKey>
  /** Runs once the server has agreed, and says which page follows; nothing if this one stays. */
  after: (page: Page) => Outcome | void
}

export function keyOf({ id, billNo, billCatId }: ActedBill): BillKey {
  return { billId: id, billNo, billCatId }
}

/** The usual button: it sends the bill's key to the path of the action. */
export function act<Page extends ActedPage>(action: TradeActionKind, { asks = ({ bill }) => action.asks?.(bill), key, after }: Steps<Page>): Button<Page> {
  async function run(page: Page) {
    const question = asks(page)
    if (question && !await askUser({ content: question }))
      return
    await page.act({ ...keyOf(page.bill), ...key?.(page) }, action, () => {
      const outcome = after(page)
      if (outcome)
        page.moveOn(outcome)
    })
  }
  return { ...action, run }
}
