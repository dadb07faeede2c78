import type { StockButton } from '@/bills/kinds/stock/buttons'
import { foldButtons } from '@/bills/actions/folds'

export function foldingButtons(folds: { unfoldAll: (isOpen: boolean) => void }): StockButton[] {
  return foldButtons.map(button => ({ ...button, run: () => button.run(folds) }))
}
