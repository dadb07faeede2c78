import type { ReceiptForm } from '@/bills/kinds/money/receipt/inProgress'
import { onShow } from '@dcloudio/uni-app'
import { compact } from 'es-toolkit'
import { computed, proxyRefs, shallowRef } from 'vue'
import { ACTIONS } from '@/bills/core/actions'
import { getPageOperPerm, GRANT_KEYS } from '@/bills/core/permissions'
import {
  changesType,
  enterAt,
  getFormModelStorage,
  partySelectorUrl,
  replaceForm,
  setDestination,
  setType,
} from '@/bills/kinds/money/receipt/inProgress'
import { createReceipt, RECEIPT_PAGES } from '@/bills/kinds/money/receipt/start'
import { isOfType, RECEIPT_TYPE, writesOff } from '@/bills/kinds/money/receipt/types'
import { useMoneySteps } from '@/bills/kinds/money/useMoneySteps'
import { getDictsByCode } from '@/common/utils/auth'
import { askUser } from '@/common/utils/plugin'
import { onLoad } from '@/platform/page-load'
import { receipts, withOpenAmounts } from '../receipt'
import { useLeftReceipt } from '../useLeftReceipt'

const PICTURES = ['customer', 'supplier', 'margin', 'borrow', 'other_receivable', 'other_income', 'invest_capital']

/** Capital has no party, and only some receipts pay bills. */
function pageAfter(form: ReceiptForm): string {
  if (isOfType(form, RECEIPT_TYPE.CAPITAL))
    return RECEIPT_PAGES.settlement
  const next = writesOff(form) ? { destUrl: RECEIPT_PAGES.selectBill, destParams: { goSelectType: 1 } } : { destUrl: RECEIPT_PAGES.settlement }
  return partySelectorUrl({ ...next, destType: 'navigate', backLevel: 1 } as Parameters<typeof partySelectorUrl>[0])
}

/** The first step of a new receipt, and the place where a saved one gets another type. */
export function useTypeChoice() {
  const steps = useMoneySteps(receipts)
  const { way, attempt, isBusy, open, drafts, setDrafts, park, callIn } = steps
  const askAboutLeft = useLeftReceipt(steps)
  let isEdit = false

  /** A new receipt, which isn't stored on the phone before a type is tapped. */
  const created = shallowRef<ReceiptForm>()
  const stored = shallowRef<ReceiptForm>({})
  const form = computed(() => stored.value.id ? stored.value : created.value)
  const may = computed(() => getPageOperPerm(isEdit ? undefined : form.value?.tblActions, GRANT_KEYS.add))

  async function create() {
    created.value = await attempt(() => createReceipt())
  }

  onLoad(async ({ type }) => {
    isEdit = type === 'edit'
    if (isEdit)
      return
    enterAt('')
    const goesOn = await askAboutLeft()
    stored.value = getFormModelStorage()
    if (!goesOn || stored.value.id)
      return
    await create()
    if (may.value.btc_detail && !way.isClosed())
      drafts.value?.open()
  })
  onShow(() => stored.value = getFormModelStorage())

  const tiles = (getDictsByCode('fin_receipt_payment_type') ?? []).map(({ itemValue, itemText }) =>
    ({ value: String(itemValue), text: itemText, icon: PICTURES[Number(itemValue)] ?? 'other_income' }))

  async function choose({ value, text }: typeof tiles[number]) {
    if (isBusy.value || way.isLeft())
      return
    if (!form.value && !isEdit)
      await create()
    const current = form.value
    if (!current || (changesType(current, value) && !await askUser({ title: '提示', content: '切换收款类型将清空表单所有数据是否继续？' })))
      return
    setType(current, value, text)
    // A user who comes back here after the save begins another receipt.
    created.value = undefined
    stored.value = getFormModelStorage()
    if (isEdit)
      return way.back()
    setDestination(receipts.routes.list)
    open(pageAfter(stored.value))
  }

  /** Takes up a parked receipt. Its type is only marked: the user still taps that to go on. */
  function takeDraft(draft: object) {
    replaceForm(withOpenAmounts(draft as ReceiptForm))
    stored.value = getFormModelStorage()
  }

  return proxyRefs({
    tiles,
    marked: computed(() => tiles.find(({ value }) => isOfType(stored.value, value))),
    choose,
    menu: computed(() => compact([
      may.value.btc_put && { ...ACTIONS.BTC_PUT, run: () => park(form.value ?? {}) },
      may.value.btc_detail && { ...ACTIONS.BTC_DETAIL, run: callIn },
    ])),
    setDrafts,
    takeDraft,
    back: way.back,
  })
}
