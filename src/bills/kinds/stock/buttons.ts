import type { Bar, Button } from '../../actions/button'

/** It knows its page by itself. */
export type StockButton = Button<unknown>

/** Those that are offered. */
export function offered(...buttons: (StockButton | false | undefined)[]): StockButton[] {
  return buttons.filter((button): button is StockButton => Boolean(button))
}

/** The last one that is offered is the step forward. */
export function barOf(...buttons: (StockButton | false | undefined)[]): Bar<StockButton> {
  const all = offered(...buttons)
  return { main: all.at(-1), sub: all.slice(0, -1) }
}

/** Under a line. */
export const REMOVE = { text: '删除', color: '#FF4D4F' }

export const press = (button: StockButton) => button.run(undefined)
