import type { Receipt } from '@/api/moneyModel'
import type { EditorButton } from '@/bills/kinds/money/useMoneyEditor'
import type { Address } from '@/composables/useListPage'
import { onShow, onUnload } from '@dcloudio/uni-app'
import { compact } from 'es-toolkit'
import { toRaw } from 'vue'
import { foldingButtons, useFolds } from '@/bills/actions/folds'
import { ACTIONS } from '@/bills/core/actions'
import { GRANT_KEYS } from '@/bills/core/permissions'
import { isAnother } from '@/bills/core/versions'
import { withGrants, withOnlyGrants } from '@/bills/kinds/money/moneyType'
import {
  clearStorageAll,
  enterAt,
  getDestination,
  getFormModelStorage,
  handleCustomer,
  isInProgress,
  isLent,
  keepTyped,
  mergeFormModelStorage,
  partySelectorUrl,
  replaceForm,
  takeUp,
} from '@/bills/kinds/money/receipt/inProgress'
import { RECEIPT_PAGES } from '@/bills/kinds/money/receipt/start'
import { missingParty } from '@/bills/kinds/money/receipt/types'
import { editorButtons, useMoneyEditor } from '@/bills/kinds/money/useMoneyEditor'
import { versionsOf } from '@/bills/kinds/money/versions'
import { figure } from '@/bills/lines/calculation'
import { isBlank } from '@/bills/settlement/rules/amounts'
import { goBack, levelsTo, redirectTo } from '@/common/utils/navigation'
import { showModal } from '@/common/utils/plugin'
import { useWayOut } from '@/composables/useWayOut'
import { isCapital, receipts, withAmounts, withNewAmount, withOpenAmounts } from '../receipt'

const ONLY_SAVING = [ACTIONS.UPDATE.code]

function beginNew(entered: Receipt): Receipt {
  const receipt = withAmounts(entered)
  return receipt.isVisitAdd ? withOnlyGrants(receipt, GRANT_KEYS.add, ONLY_SAVING) : receipt
}

function beginStored(stored: Receipt, { isFromVistiedEdit }: Address): Receipt {
  const receipt = { ...stored, differenceAmount: figure(stored.differenceAmount) || undefined }
  return isFromVistiedEdit
    ? withOnlyGrants({ ...receipt, isVisitAdd: true }, GRANT_KEYS.edit, ONLY_SAVING)
    : withGrants({ ...receipt, isVisitAdd: false }, GRANT_KEYS.edit, [ACTIONS.CANCEL.code])
}

function capitalObjection(receipt: Receipt): string {
  if (!isCapital(receipt))
    return ''
  if (isBlank(receipt.receivableAmount))
    return '请填写实收资本'
  return figure(receipt.receivableAmount) > 0 ? '' : '实收资本必须大于0'
}

function wayAfterSave({ id }: Receipt, { type, originUrl }: Address): () => unknown {
  const { list, info } = receipts.routes
  const destination = type === 'edit' ? list : getDestination() || list
  const levels = type === 'edit' && originUrl !== list ? levelsTo(info) : 0
  return () => levels ? goBack(levels) : redirectTo(`/${info}?id=${id}&strictMode=false&destUrl=${destination}`)
}

/** The last step of a new receipt, or the correction of a saved one, whose parts are changed on the pages of the earlier steps. */
export function useReceiptEditor() {
  const { leave, giveUp } = useWayOut()
  const folds = useFolds({ bills: true, settlement: false })
  /** What has to be taken over when the page shows again. */
  let awaited: 'changes' | 'reload' | undefined

  const adding: EditorButton<Receipt> = {
    ...ACTIONS.NEW,
    run: ({ leaveFor, open }) => leaveFor(() => {
      awaited = 'reload'
      open(RECEIPT_PAGES.selectType)
    }),
  }
  const folding = foldingButtons({ unfoldAll })

  const page = useMoneyEditor<Receipt>(receipts, {
    modeOf: ({ type }) => type === 'edit' ? 'edit' : 'add',
    async fetch() {
      if (getFormModelStorage().id)
        return getFormModelStorage() as Receipt
      giveUp('页面参数错误，未获取到单据信息')
    },
    begin: (receipt, mode, address) => mode === 'edit' ? beginStored(receipt, address) : beginNew(receipt),
    checks: {
      comegoType: receipt => missingParty(receipt) && `请选择${missingParty(receipt)}`,
      receivableAmount: capitalObjection,
      differenceAmount: ({ differenceAmount }) => !isBlank(differenceAmount) && !figure(differenceAmount) ? '差额不能为0' : '',
      incomeExpenditureCode: ({ differenceAmount, incomeExpenditureCode }) => figure(differenceAmount) > 0 && !incomeExpenditureCode ? '请选择收入项' : '',
    },
    kept: {
      keep: receipt => keepTyped(withOpenAmounts(receipt)),
      find(id) {
        const typed = takeUp(id) as Receipt | undefined
        // If the receipt on the phone is for another party by now, it stays where it was begun. The saved one is corrected in a place of its own.
        if (typed && isAnother(versionsOf(receipts), page.bill!, typed))
          enterAt('saved')
        return typed && beginNew(typed)
      },
      // While a saved receipt is corrected, a new one may be in progress: that stays.
      close: id => isInProgress({ id }) && clearStorageAll(),
    },
    anew(receipt, { isAll }) {
      replaceForm(receipt)
      const levels = levelsTo(RECEIPT_PAGES.selectedBill.slice(1))
      if (!isAll)
        leave(() => levels ? goBack(levels) : redirectTo(RECEIPT_PAGES.selectedBill))
      return !isAll
    },
    saved: wayAfterSave,
    menu: ({ permissions: may }) => compact<EditorButton<Receipt> | false>([
      may.btc_put && editorButtons.park,
      may.new && adding,
      may.cancel && editorButtons.cancel,
      ...folding,
    ]),
  })

  function unfoldAll(isOpen: boolean) {
    folds.unfoldAll(isOpen)
    page.isMoreOpen = isOpen
  }

  /** Opens a page on which a part of the receipt is changed. That page works on the receipt's draft, so the draft is written first. */
  function changeOn(urlOf: () => string) {
    if (page.isStored && !isInProgress(page.bill ?? {}))
      enterAt('saved')
    replaceForm(toRaw(page.bill ?? {}))
    awaited = 'changes'
    page.open(urlOf())
  }

  function changePart(url: string) {
    const missing = missingParty(page.bill ?? {})
    if (missing)
      showModal({ title: '提示', content: `请先选择${missing}`, showCancel: false, confirmText: '知道了' })
    else
      changeOn(() => `${url}?type=edit`)
  }

  onShow(() => {
    if (awaited === 'reload' && page.isStored) {
      page.load()
    }
    else if (awaited === 'changes' && page.bill && isInProgress(page.bill)) {
      handleCustomer()
      page.take(withNewAmount(page.bill, getFormModelStorage() as Receipt))
      page.check('comegoType')
    }
    awaited = undefined
  })

  onUnload(() => {
    if (!page.bill || !isInProgress(page.bill))
      return
    if (!page.isStored)
      mergeFormModelStorage(withOpenAmounts(toRaw(page.bill)))
    // A new receipt that the server has saved, though the answer was lost, isn't lent: what was typed on it since stays, also when the login ends.
    else if (isLent())
      clearStorageAll()
  })

  return {
    page,
    unfolded: folds.unfolded,
    changeType: () => changeOn(() => `${RECEIPT_PAGES.selectType}?type=edit`),
    changeParty: () => changeOn(() => partySelectorUrl({ backLevel: 2, destUrl: '' })),
    changeBills: () => changePart(RECEIPT_PAGES.selectedBill),
    changePayments: () => changePart(RECEIPT_PAGES.settlement),
  }
}
