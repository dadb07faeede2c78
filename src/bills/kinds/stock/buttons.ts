import type { Bar, Button } from '../../actions/button'
import type { ActedBill, Acting } from '../../actions/useActing'
import type { TradeActionKind } from '../../core/actions'
import type { BillKey } from '@/api/bill'
import { askUser } from '@/common/utils/plugin'

/** A button that is made on its own page, so that `run` needn't be given the page. */
export type StockButton = Button<unknown>

export function offered(...buttons: (StockButton | false | undefined)[]): StockButton[] {
  return buttons.filter((button): button is StockButton => Boolean(button))
}

/** The last button that is offered is the main one, the usual next step. */
export function barOf(...buttons: (StockButton | false | undefined)[]): Bar<StockButton> {
  const all = offered(...buttons)
  return { main: all.at(-1), sub: all.slice(0, -1) }
}

/** Makes the buttons that take a saved bill to another state. `done` then shows the bill in that state. */
export function stepsOf({ act }: Pick<Acting, 'act'>, bill: () => ActedBill, done: () => unknown) {
  return (action: TradeActionKind, more?: () => Partial<BillKey>): StockButton => ({
    ...action,
    async run() {
      const { id: billId, billNo } = bill()
      const question = action.asks?.(bill())
      if (!question || await askUser({ title: '提示', content: question }))
        await act({ billId, billNo, ...more?.() }, action, done)
    },
  })
}

/** Appears when a line is swiped aside. */
export const REMOVE = { text: '删除', color: '#FF4D4F' }

export const press = (button: StockButton) => button.run(undefined)
