import type { Choosable, SelectorPage, SelectorParams } from './params'
import { useHandOver } from '../useHandOver'
import { selectorPage } from './params'

/**
 * Lets the user choose on a selector page, and takes over what he has chosen; nothing when he left
 * without choosing.
 *
 *     const chooseGoods = useSelection<Goods>('good', 'goodList', chosen => filter.goods = chosen)
 *     chooseGoods({ list: filter.goods, multiple: true })
 */
export function useSelection<Row extends Choosable = Choosable>(
  selector: SelectorPage,
  storageKey: string,
  take: (chosen: Row[]) => void,
) {
  const open = useHandOver<{ params: SelectorParams }, Row[]>({ page: selectorPage(selector), answerKey: storageKey }, take)
  return (params: Omit<SelectorParams, 'storageKey'> = {}) => open({ params: { ...params, storageKey } })
}
