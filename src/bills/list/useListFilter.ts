import type { ChoiceName, FilterPage } from './filter'
import type { DateSelection } from '@/components/public/pub-picker-type/selection'
import type { SelectorOption } from '@/components/public/pub-selector/choice'
import { proxyRefs, ref } from 'vue'
import { useHandedOver } from '@/composables/useHandOver'
import { useWayOut } from '@/composables/useWayOut'
import { noFilter } from './filter'

/** The full filter of a list of bills. The list takes it over when it is confirmed. */
export function useListFilter({ filterPage, range, dateType }: { filterPage: FilterPage, range: string, dateType?: string }) {
  const { given, answer, tellCleared } = useHandedOver(filterPage)
  const filter = ref(given?.filter ?? noFilter(range, dateType))
  const states = given?.states ?? []

  /**
   * A list that is told of the reset (`cleared`) drops its filter at once, even if the user then goes back without
   * confirming. Other lists keep the words that were searched for, which still stand in their search box.
   */
  function reset() {
    const keywords = filterPage.cleared ? '' : filter.value.keywords
    filter.value = { ...noFilter(range, dateType), keywords }
    tellCleared()
  }

  /** A state that the list has chosen by itself, and that this page doesn't offer: the user can't untick it here. */
  const isHidden = ({ id }: SelectorOption) => states.length > 0 && !states.some(state => String(state.id) === String(id))

  function choose(field: ChoiceName, options: SelectorOption[]) {
    const isEmptied = field === 'state' && options.every(isHidden)
    filter.value.chosen[field] = isEmptied ? [] : options.map(({ id, name }) => ({ id, name }))
  }

  return proxyRefs({
    filter,
    dateKinds: given?.dateKinds ?? [],
    states,
    /** What binds a row to the choice of that name: `v-bind="page.field('customerIds')"`. */
    field: (name: ChoiceName) => ({
      'value': filter.value.chosen[name] ?? [],
      'onUpdate:value': (options: SelectorOption[]) => choose(name, options),
    }),
    setDate: (date: DateSelection) => filter.value.date = date,
    reset,
    confirm: () => answer(filter.value),
    back: useWayOut().back,
  })
}
