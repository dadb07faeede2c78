import type { SelectorOption } from '@/components/public/pub-selector/choice'
import type { Choosable } from '@/composables/selector/params'

/** A filter keeps no more of a record than it shows and sends. */
export function named(chosen: SelectorOption[] = []): Choosable[] {
  return chosen.map(({ id, name }) => ({ id, name }) as Choosable)
}
