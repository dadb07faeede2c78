import type { Button } from './button'
import { mapValues } from 'es-toolkit'
import { reactive } from 'vue'

/** Which cards of a page stand open. */
export function useFolds<Card extends string>(initial: Record<Card, boolean>) {
  const unfolded = reactive({ ...initial }) as Record<Card, boolean>

  function unfold(cards: Partial<Record<Card, boolean>>) {
    Object.assign(unfolded, cards)
  }

  return { unfolded, unfold, unfoldAll: (isOpen: boolean) => unfold(mapValues(initial, () => isOpen)) }
}

export const foldButtons: Button<{ unfoldAll: (isOpen: boolean) => void }>[] = [
  { text: '全部展开', icon: 'expand-all', run: page => page.unfoldAll(true) },
  { text: '全部收起', icon: 'retract-all', run: page => page.unfoldAll(false) },
]

/** `foldButtons` for a menu whose page object has no `unfoldAll` of its own. */
export function foldingButtons(folds: { unfoldAll: (isOpen: boolean) => void }): Button<unknown>[] {
  return foldButtons.map(button => ({ ...button, run: () => button.run(folds) }))
}
