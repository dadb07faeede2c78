import type { Named, Offset } from './types'
import { useSelection } from '@/composables/selector/useSelection'

/** The way to the selector of dealing units. `take` hears of the one that was chosen there. */
export function useUnitChoice({ storageKey, prompt }: Omit<NonNullable<Offset['unit']>, 'placeholder'>, take: (unit: Named) => void) {
  const select = useSelection('otherDealingsUnits', storageKey, ([unit]) => unit && take({ id: unit.id, name: unit.name }))

  return (party?: Named, current?: Named) => select({
    list: current ? [current] : [],
    type: 'otherDealingsUnits',
    comegoId: party?.id,
    placeholder: '编号/名称/联系人/地址',
    isShowAdd: false,
    isPrompt: Boolean(prompt),
    promptContent: prompt,
    defaultQueryParam: { status: false },
  })
}
