import type { Offers } from '../actions/useActions'
import type { PartyRecord, Trade } from '../trade/types'
import type { SavedTradePage } from '../trade/useSavedTrade'
import type { Bill, BillKey, Line, PaymentLine } from '@/api/bill'
import { computed, proxyRefs, ref, shallowRef } from 'vue'
import { goBack, isTabPage, passOver } from '@/common/utils/navigation'
import { storage } from '@/common/utils/storage'
import { ownPage } from '@/composables/ownPage'
import { useArrival } from '@/composables/useArrival'
import { onLoad } from '@/platform/page-load'
import { useActions } from '../actions/useActions'
import { useSavedBill } from '../actions/useSavedBill'
import { STATES } from '../core/actions'
import { GRANT_KEYS } from '../core/permissions'
import { isAwaited } from '../settlement/rules/payStatus'
import { printTrade } from '../trade/print'
import { useSavedTrade } from '../trade/useSavedTrade'

/** What a button sees of the detail page. */
export interface DetailPage<P extends PartyRecord = PartyRecord> extends SavedTradePage<P> {
  /** Sent with an action: the business time as it stands in its field, even when that is empty. */
  timed: () => Partial<BillKey>
  /** Shows this version of the bill, without asking the server. */
  take: (bill: Bill) => void
  /** Reads the bill again after a change. */
  renew: () => Promise<void>
  /** The settlement page has handed back what the server doesn't have yet. */
  isUnsent: boolean
  /** To be called once the server has that settlement. */
  forgetUnsent: () => void
}

export interface Detail<P extends PartyRecord = PartyRecord> extends Offers<DetailPage<P>> {
  /** Routes that the page goes back to, however many pages lie between. */
  homes: string[]
  /** Whether the user may look at the bill. When left out, his grant `bill_detail` decides. */
  isAllowed?: (page: DetailPage<P>) => boolean
  /** What the settlement page hands back isn't sent until the user saves it on this page, or lets the bill take effect. */
  keepsSettlement?: boolean
  /** Runs before each version of the bill is shown. `before` is the one shown until then. */
  loaded?: (bill: Bill | undefined, before: Bill | undefined) => void
}

/** The detail page of a trade bill: it shows the bill, and has the buttons for the next steps. */
export function useDetail<P extends PartyRecord>(trade: Trade<P>, detail: Detail<P>) {
  const { homes, isAllowed = page => page.permissions.bill_detail } = detail
  const isStrict = ref(false)
  let billId = ''
  let backLevel = 0
  let isNew = false
  let showsCodes = false

  onLoad((query) => {
    billId = query.billId ?? ''
    backLevel = Number(query.backLevel) || 0
    isNew = query.isAdd === 'true' || query.isNew === 'true'
    showsCodes = query.showQrcode === 'true'
    isStrict.value = query.strictMode === 'true'
  })

  const businessTime = ref('')
  const unsent = shallowRef<Partial<Bill>>()

  /** A settlement that isn't sent yet stays when the bill is read again, unless the bill has got another state meanwhile. */
  async function fetch() {
    const found = await trade.api.detailByid({ id: billId })
    if (found?.billState !== unsent.value?.billState)
      unsent.value = undefined
    return found && { ...found, ...unsent.value }
  }

  const { bill, isLoading, permissions: granted, load, renew, recheck, take } = useSavedBill<Bill>({
    fetch,
    grants: () => GRANT_KEYS.view,
    taken(loaded, before) {
      // A business time that the user has typed stays when the bill is read again.
      if (businessTime.value === (before?.businessTime ?? ''))
        businessTime.value = loaded?.businessTime ?? ''
      detail.loaded?.(loaded, before)
    },
  })

  // A bill in effect can't be saved. Its `update` grant only tells `inactivation` whether the user may edit it once the effect is undone.
  const permissions = computed(() => ({ ...granted.value, update: granted.value.update && bill.value?.billState !== STATES.VALID.code }))

  const saved = useSavedTrade(trade, {
    page: 'detail',
    handedOver: () => ({ ...bill.value!, businessTime: businessTime.value }),
    settled(changes) {
      const { billState } = bill.value!
      unsent.value = detail.keepsSettlement ? { ...changes, billState } : undefined
      take({ ...bill.value!, ...changes })
    },
    failed: recheck,
  })

  const timed = () => ({ businessTime: businessTime.value, needUpdateBusinessTime: true })
  const shown = computed<DetailPage<P> | undefined>(() =>
    bill.value && {
      ...saved,
      bill: bill.value,
      permissions: permissions.value,
      timed,
      take,
      renew,
      isUnsent: Boolean(unsent.value),
      forgetUnsent: () => unsent.value = undefined,
    })
  const actions = useActions(() => shown.value, {
    bar: page => isStrict.value || !detail.bar ? { sub: [] } : detail.bar(page),
    menu: detail.menu,
  })

  /** Online payments that the customer still has to make. Their QR code opens right after the bill was saved. */
  const unpaid = shallowRef<PaymentLine[]>([])

  async function arrive() {
    await load()
    // Not in `load`: that also runs when the QR code is closed, and would open it again.
    if (showsCodes)
      unpaid.value = (bill.value?.billPayment ?? []).filter(isAwaited)
  }
  useArrival(arrive)

  /**
   * How many pages lie above the first of `homes` that is open; if none is, above the first page of all. That is a tab, unless a browser
   * was loaded anew meanwhile. If the bill was entered, changed or paid there, that page has it as it was before, and to save it again
   * would undo what has been added since: then the way back passes over that page, too, and leads to the home tab.
   */
  function levels() {
    const routes = getCurrentPages().map(({ route }) => route)
    const { pages, settlement } = trade.names
    const isSpent = isNew ? !isTabPage(routes[0]) : [pages.edit, settlement.page].includes(`/${routes[0]}`)
    const home = homes.map(route => routes.indexOf(route)).find(index => index >= 0) ?? (isSpent ? -1 : 0)
    return backLevel || routes.length - 1 - home
  }
  const leave = () => goBack(levels(), backLevel ? {} : { animationType: 'none' })
  const back = saved.way.backFrom(() => Boolean(unsent.value), leave, detail.keepsSettlement ? undefined : levels)
  // A browser's own back button doesn't run `back`, but it too has to skip the page that the bill was saved from.
  const page = ownPage()
  onLoad(() => passOver(page, levels()))

  function openLine(line: Line) {
    if (!bill.value)
      return
    const { billDetail, dataSourceType, dataSourceId = '' } = bill.value
    const party = trade.party.fields(trade.party.of(bill.value))
    storage.set(trade.names.line.key, { ...trade.lines.forEditor(billDetail, line), ...party, dataSourceType })
    saved.open(`${trade.names.pages.lineView}?dataSourceId=${dataSourceId}`)
  }

  return proxyRefs({
    ...saved,
    bill,
    permissions,
    isLoading,
    isAllowed: computed(() => Boolean(shown.value && isAllowed(shown.value))),
    isStrict,
    businessTime,
    actions,
    unpaid,
    openLine,
    print: () => saved.way.leave(() => printTrade(trade, bill.value!)),
    arrive,
    load,
    back,
  })
}

export type BillDetail<P extends PartyRecord = PartyRecord> = ReturnType<typeof useDetail<P>>
