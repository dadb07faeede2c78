import type { Button } from '../../actions/button'
import type { TradeActionKind } from '../../core/actions'
import type { Permissions } from '../../core/permissions'
import type { MoneyType } from './moneyType'
import type { MoneySteps } from './useMoneySteps'
import type { MoneyBill } from '@/api/moneyModel'
import type { Address } from '@/composables/useListPage'
import { compact } from 'es-toolkit'
import { computed, proxyRefs, shallowRef } from 'vue'
import { goBack } from '@/common/utils/navigation'
import { useNews } from '@/composables/useNews'
import { usePageBack } from '@/composables/usePageBack'
import { onLoad } from '@/platform/page-load'
import { EDITING } from '../../actions/button'
import { useActions } from '../../actions/useActions'
import { useSavedBill } from '../../actions/useSavedBill'
import { ACTIONS } from '../../core/actions'
import { GRANT_KEYS } from '../../core/permissions'
import { editorUrl } from './moneyType'
import { useMoneySteps } from './useMoneySteps'

/** What a button sees of the detail page of a money bill. */
export interface MoneyDetailPage<B extends MoneyBill> extends MoneySteps<B> {
  bill: B
  permissions: Permissions
  address: Address
}

type DetailButton<B extends MoneyBill> = Button<MoneyDetailPage<B>>

export function stateButton<B extends MoneyBill>(action: TradeActionKind): DetailButton<B> {
  return { ...action, run: ({ bill, act }) => act(action, bill) }
}

/** The menu of a type whose bills are entered on one page. */
export function usualMenu<B extends MoneyBill>({ permissions: may }: MoneyDetailPage<B>): DetailButton<B>[] {
  return compact<DetailButton<B> | false>([
    may.btc_put && { ...ACTIONS.BTC_PUT, run: ({ park, bill }) => park(bill) },
    may.btc_detail && { ...ACTIONS.BTC_DETAIL, run: ({ callIn }) => callIn() },
    may.new_copy && { ...ACTIONS.NEW_COPY, run: ({ open, type, bill }) => open(editorUrl(type, bill)) },
    may.new && { ...ACTIONS.NEW, run: ({ open, type }) => open(editorUrl(type)) },
    may.cancel && stateButton(ACTIONS.CANCEL),
    may.red && stateButton(ACTIONS.RED),
  ])
}

interface MoneyDetail<B extends MoneyBill> {
  /** The bill as the page shows it. */
  loaded?: (bill: B, address: Address) => B
  /** Whether the page has no buttons at its foot. When left out: unless the address says `strictMode=false`. */
  isStrict?: (address: Address) => boolean
  /** What the editor is told besides the id, beginning with "&". */
  editQuery?: (address: Address) => string
  /** The button that makes the bill effective, if the user may do that. */
  activation?: (page: MoneyDetailPage<B>) => DetailButton<B> | false
  menu: (page: MoneyDetailPage<B>) => DetailButton<B>[]
  /** How many pages the way back closes. */
  levels?: (address: Address) => number
}

/** The detail page of a saved money bill, with its actions. */
export function useMoneyDetail<B extends MoneyBill>(type: MoneyType<B>, detail: MoneyDetail<B>) {
  const {
    loaded = bill => bill,
    isStrict = ({ strictMode }) => strictMode !== 'false',
    activation = ({ permissions }) => permissions.active && stateButton<B>(ACTIONS.ACTIVE),
  } = detail
  const address = shallowRef<Address>({})

  const { bill, isLoading, permissions, load, renew, recheck } = useSavedBill<B>({
    async fetch() {
      const found = await type.api.getByid({ id: address.value.id ?? '' })
      return found && loaded(found, address.value)
    },
    grants: () => GRANT_KEYS.view,
  })
  const steps = useMoneySteps(type, { failed: recheck })

  onLoad((query) => {
    address.value = query
    load()
  })
  useNews(type.events.info, renew)

  const toEditor: DetailButton<B> = {
    ...EDITING,
    run: ({ open, bill }) => open(`/${type.routes.edit}?id=${bill.id}${detail.editQuery?.(address.value) ?? ''}`),
  }

  function bar(page: MoneyDetailPage<B>) {
    const { inactive, update } = page.permissions
    if (isStrict(address.value))
      return { sub: [] }
    return { main: activation(page) || undefined, sub: compact([inactive && stateButton<B>(ACTIONS.INACTIVE), update && toEditor]) }
  }

  const isAllowed = computed(() => permissions.value.bill_detail)
  const actions = useActions<MoneyDetailPage<B>>(
    () => bill.value && isAllowed.value ? { ...steps, bill: bill.value, permissions: permissions.value, address: address.value } : undefined,
    { bar, menu: detail.menu },
  )

  const levels = () => detail.levels?.(address.value) || 1
  const back = () => steps.way.leave(() => goBack(levels(), levels() > 1 ? { animationType: 'none' } : {}))
  usePageBack(back, levels)

  return proxyRefs({ type, setDrafts: steps.setDrafts, bill, isLoading, isAllowed, actions, load, back })
}

export type MoneyDetailView<B extends MoneyBill> = ReturnType<typeof useMoneyDetail<B>>
