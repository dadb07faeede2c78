import type { Receipt } from '@/api/moneyModel'
import type { ReceiptForm } from '@/bills/kinds/money/receipt/inProgress'
import { onShow } from '@dcloudio/uni-app'
import { compact } from 'es-toolkit'
import { computed, proxyRefs, shallowRef } from 'vue'
import { ACTIONS } from '@/bills/core/actions'
import { askToGoOn, isOpen, leftQuestion } from '@/bills/core/leftWork'
import { getPageOperPerm, GRANT_KEYS } from '@/bills/core/permissions'
import { readsLike } from '@/bills/core/typed'
import { anew, restFor } from '@/bills/kinds/money/anew'
import {
  changesType,
  clearStorageAll,
  enterAt,
  getFormModelStorage,
  isWorthKeeping,
  partySelectorUrl,
  replaceForm,
  setDestination,
  setType,
} from '@/bills/kinds/money/receipt/inProgress'
import { createReceipt, RECEIPT_PAGES } from '@/bills/kinds/money/receipt/start'
import { isOfType, RECEIPT_TYPE, writesOff } from '@/bills/kinds/money/receipt/types'
import { useMoneySteps } from '@/bills/kinds/money/useMoneySteps'
import { getDictsByCode } from '@/common/utils/auth'
import { redirectTo } from '@/common/utils/navigation'
import { askUser } from '@/common/utils/plugin'
import { onLoad } from '@/platform/page-load'
import { receipts, withAmounts, withOpenSummary } from '../receipt'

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
  const { way, attempt, isBusy, open, drafts, setDrafts, park, callIn } = useMoneySteps(receipts)
  let isEdit = false

  /** It is stored with the first type that is tapped. */
  const created = shallowRef<ReceiptForm>()
  const stored = shallowRef<ReceiptForm>({})
  const form = computed(() => stored.value.id ? stored.value : created.value)
  const may = computed(() => getPageOperPerm(form.value?.tblActions, GRANT_KEYS.add))

  async function create() {
    created.value = await attempt(() => createReceipt())
  }

  /** The server has the receipt: its editor goes on with that, and with what was typed since. What can't come onto it any more begins a new one here. */
  async function goOnWith(arrived: Receipt, left: Receipt) {
    const rest = restFor(receipts, arrived, left)
    const next = rest && await attempt(() => anew(receipts, rest))
    if (next) {
      replaceForm(next)
      stored.value = getFormModelStorage()
    }
    if (rest)
      return
    const { edit, info } = receipts.routes
    if (!isOpen(arrived))
      clearStorageAll()
    way.leave(() => redirectTo(isOpen(arrived) ? `/${edit}?type=edit&id=${arrived.id}` : `/${info}?id=${arrived.id}&strictMode=false`))
  }

  onLoad(async ({ type }) => {
    isEdit = type === 'edit'
    if (isEdit)
      return
    enterAt('')
    const left = getFormModelStorage() as Receipt
    const answer = isWorthKeeping(left) && await askToGoOn<Receipt>(leftQuestion(receipts.cat), {
      id: left.id,
      read: id => receipts.api.getByid({ id }),
      rest: stored => restFor(receipts, stored, left)?.words ?? '',
      isAsTyped: stored => readsLike(stored, receipts.body(withAmounts(left))),
    }, true)
    if (answer && answer.goesOn)
      return answer.stored && goOnWith(answer.stored, left)
    clearStorageAll()
    stored.value = {}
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
    stored.value = getFormModelStorage()
    if (isEdit)
      return way.back()
    setDestination(receipts.routes.list)
    open(pageAfter(stored.value))
  }

  /** The user still taps its type to go on. */
  function takeDraft(draft: object) {
    replaceForm(withOpenSummary(draft as ReceiptForm))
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
