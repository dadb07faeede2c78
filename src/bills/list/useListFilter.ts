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

  /** The list is emptied of its filter at once, also when the user goes back without a new one. */
  function reset() {
    filter.value = noFilter(range, dateType)
    tellCleared()
  }

  function choose(field: ChoiceName, options: SelectorOption[]) {
    filter.value.chosen[field] = options.map(({ id, name }) => ({ id, name }))
  }

  return proxyRefs({
    filter,
    dateKinds: given?.dateKinds ?? [],
    states: given?.states ?? [],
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
