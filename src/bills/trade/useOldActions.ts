import type { GrantKey } from '../core/permissions'
import type { BillButton, BillKind, Place, Settlement } from '../core/types'
import type { Bill, BillKey } from '@/api/bill'
import type { useWayOut } from '@/composables/useWayOut'
import { pick } from 'es-toolkit'
import { computed, onBeforeUnmount, reactive } from 'vue'
import { doAction } from '@/api/bill'
import { hideLoading, loading } from '@/common/utils/index'
import { navigateTo, redirectTo } from '@/common/utils/navigation'
import { askUser } from '@/common/utils/plugin'
import { useResend } from '@/composables/useResend'
import { isIOS } from '@/platform/system'
import { useShare } from '../actions/useShare'
import { getPageOperPerm } from '../core/permissions'
import { billButtons } from '../kinds/sale/constants'
import { useCreate } from '../start/useCreate'

/** So long a toast can be read before the next page opens. */
const READING = 1500

const FOLDS = [{ text: '全部展开', icon: 'expand-all' }, { text: '全部收起', icon: 'retract-all' }]

/** A page that shows a saved bill. */
export interface SavedBillPage {
  bill: () => Bill | undefined
  /** Where the bill carries what the user may do here. */
  grants: () => GrantKey
  place: () => Place
  way: ReturnType<typeof useWayOut>
}

/** How an action ends: with the name of what was done, and on a page that shows the bill as it is now. */
interface Outcome {
  done?: string
  url: string
}

export function keyOf({ id, billNo, billCatId }: Bill): BillKey {
  return { billId: id, billNo, billCatId }
}

/** What the settlement page has changed. The bills that paid before are no longer those that pay now. */
export function changesOf(settlement: Settlement): Partial<Bill> {
  return { ...pick(settlement, ['eraseOddAmount', 'receivableAmount', 'billPayment']), paymentDetail: {} }
}

/** What moves a saved bill on, from the buttons and the menu of the pages that show it. */
export function useActions(kind: BillKind, { bill, grants, place, way }: SavedBillPage) {
  const createBill = useCreate()
  const share = useShare(kind)

  /** The cards of the page. */
  const unfolded = reactive({ header: false, goods: true, sums: false, settlement: true })
  const unfold = (cards: Partial<typeof unfolded>) => Object.assign(unfolded, cards)

  const detailUrl = (billId: string) => `${kind.pages.detail}?billId=${billId}&isAdd=${Boolean(place().isAdd)}`

  let isDone = false
  // Whoever doesn't wait for the next page can tap where he goes.
  onBeforeUnmount(() => isDone && uni.hideToast())

  function finish({ done, url }: Outcome) {
    uni.$emit(kind.events.listRefresh)
    if (!done)
      return way.leave(() => redirectTo(url))
    isDone = true
    uni.showToast({ title: `${done}成功`, icon: 'none', duration: READING, mask: !way.isLeft() })
    way.leaveLater(() => redirectTo(url), READING)
  }

  const act = useResend(async (ignoreError, keys: BillKey[], path: string, outcome: Outcome) => {
    loading()
    await doAction(keys, path, 1, ignoreError).finally(hideLoading)
    finish(outcome)
  })

  async function actIfSure(button: BillButton, outcome: Outcome, more: Partial<BillKey> = {}) {
    const current = bill()
    if (current && await askUser({ content: kind.question(button, current) }))
      await act([{ ...keyOf(current), ...more }], button.subUrl ?? '', outcome)
  }

  const permissions = computed(() => getPageOperPerm(bill()?.tblActions, grants()))

  const buttons = computed(() => {
    const current = bill()
    // There, other apps can't be handed a table.
    return current ? kind.menu(current, permissions.value, place()).filter(button => !isIOS() || button !== billButtons.shareExcel) : []
  })
  const menu = computed(() => [...FOLDS, ...buttons.value])

  const open = (url: string) => way.leave(() => navigateTo(url))

  function choose(index: number) {
    if (index < FOLDS.length) {
      const isOpen = index === 0
      return unfold({ header: isOpen, goods: isOpen, sums: isOpen, settlement: isOpen })
    }
    const current = bill()
    const button = buttons.value[index - FOLDS.length]
    if (!current)
      return
    const { id, billNo = '', billCatId, billCatName = kind.cat.name, customerName } = current
    const shared = { billId: id, billNo, billCatId, billCatName, customerName }
    switch (button) {
      case billButtons.copy:
        return open(`${kind.pages.edit}?billId=${id}&billNo=${encodeURIComponent(billNo)}&isCopy=true`)
      case billButtons.new:
        return createBill(kind)
      case billButtons.cancel:
      case billButtons.red:
        return actIfSure(button, { url: `${kind.pages.detail}?billId=${id}` })
      case billButtons.share:
        return share.link(shared)
      case billButtons.shareImage:
        return share.image(shared)
      case billButtons.shareExcel:
        return share.excel(shared)
      case billButtons.saveImage:
        return share.saveImage(shared)
    }
  }

  return { unfolded, unfold, permissions, menu, choose, open, act, actIfSure, finish, detailUrl }
}
