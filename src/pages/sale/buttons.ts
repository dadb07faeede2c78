import type { Bill } from '@/api/bill'
import type { Bar, Button } from '@/bills/actions/button'
import type { TradeActionKind } from '@/bills/core/actions'
import type { Permissions } from '@/bills/core/permissions'
import type { DetailPage } from '@/bills/detail/useDetail'
import type { EditPage } from '@/bills/edit/useEdit'
import type { SharedBill } from '@/bills/kinds/selling/useShare'
import type { Start } from '@/bills/start/useCreate'
import type { Place } from '@/bills/trade/place'
import type { SavedTradePage } from '@/bills/trade/useSavedTrade'
import { compact } from 'es-toolkit'
import { act } from '@/bills/actions/button'
import { foldButtons } from '@/bills/actions/folds'
import { ACTIONS, STATES } from '@/bills/core/actions'
import { step } from '@/bills/detail/buttons'
import { saving, verifying } from '@/bills/edit/buttons'
import { isOnTheSpot, originOf } from '@/bills/kinds/selling/origin'
import { useShare } from '@/bills/kinds/selling/useShare'
import { PAY_STATUS } from '@/bills/settlement/rules/payStatus'
import { useCreate } from '@/bills/start/useCreate'
import { ending, inactivation, toAnother, toCopy, toEdit, toSettlement } from '@/bills/trade/buttons'
import { toast } from '@/common/utils/toast'
import { isIOS } from '@/platform/system'

// What can be done with a saved sale or return, and when it is offered.

// The bar

/** `change` opens the edit page or, on that page, saves. Only the detail page has `effective`: a bill in effect can't be edited. */
type SaleBarButtons<Entry> = Record<'change' | 'approval' | 'deapproval' | 'active' | 'feeActive' | 'verifyBill' | 'unverifyBill', Entry> & {
  effective?: Record<'receipt' | 'inactive', Entry>
}

export function saleBar<Entry extends { text: string }>(bill: Bill, may: Permissions, buttons: SaleBarButtons<Entry>): Bar<Entry> {
  const check = may.billcomparing && bill.billState !== STATES.INVALID.code && (Number(bill.verifyState) === 1 ? buttons.unverifyBill : buttons.verifyBill)
  if (bill.billState === STATES.VALID.code)
    return { main: buttons.effective?.receipt, sub: compact([may.inactive && buttons.effective?.inactive, check]) }

  // Goods that were promised earlier bring no money that could be settled.
  const settling = originOf(bill).isExhibitIn ? buttons.active : buttons.feeActive
  const [forward] = compact([may.approval && buttons.approval, may.fee_active && settling, may.active && buttons.active])
  const [main, ...others] = compact([forward, may.update && buttons.change, may.deapproval && buttons.deapproval])
  return { main, sub: compact([...others.reverse(), check]) }
}

type Questions = Record<'deapproval' | 'inactive', (bill: Bill) => string>

/** 对单, or undoing it. Afterwards the page only reads the bill again: opened anew, it would lose a business time that isn't sent yet. */
function comparing(action: TradeActionKind): Button<DetailPage> {
  return act<DetailPage>(action, {
    after({ renew }) {
      renew()
      toast(`${action.text}成功`)
    },
  })
}

export function detailButtons(keepReceipt: Button<DetailPage>, questions: Questions): SaleBarButtons<Button<DetailPage>> {
  return {
    change: toEdit,
    approval: step(ACTIONS.APPROVAL),
    deapproval: act<DetailPage>(ACTIONS.DEAPPROVAL, {
      asks: ({ bill }) => questions.deapproval(bill),
      key: ({ timed }) => timed(),
      after: ({ bill, detailUrl }) => ({ url: detailUrl(bill.id) }),
    }),
    active: step(ACTIONS.ACTIVE, ({ timed }) => timed()),
    feeActive: toSettlement(ACTIONS.FEE_ACTIVE, 'storedBill'),
    verifyBill: comparing(ACTIONS.VERIFY_BILL),
    unverifyBill: comparing(ACTIONS.UNVERIFY_BILL),
    effective: { receipt: keepReceipt, inactive: inactivation(questions.inactive) },
  }
}

export const editButtons: SaleBarButtons<Button<EditPage>> = {
  change: saving(ACTIONS.UPDATE),
  approval: saving(ACTIONS.APPROVAL),
  deapproval: saving(ACTIONS.DEAPPROVAL),
  active: saving(ACTIONS.ACTIVE),
  feeActive: toSettlement(ACTIONS.FEE_ACTIVE, 'editedBill'),
  verifyBill: verifying(ACTIONS.VERIFY_BILL, 1),
  unverifyBill: verifying(ACTIONS.UNVERIFY_BILL, 0),
}

/** Says what else the action undoes. */
function undoingQuestion(action: string, { billPayment = [] }: Bill, more: string[] = []): string {
  const isPaid = billPayment.some(({ acctAttr, payStatus }) => acctAttr && payStatus === PAY_STATUS.PAID)
  const consequences = [...isPaid ? ['本笔存在支付完成的流水'] : [], ...more]
  return consequences.length
    ? `将对单据进行${action}操作，${consequences.join('，')}，请确认是否继续？`
    : `您确定要${action}此销售单吗？`
}

export function deapprovalQuestion(bill: Bill): string {
  return undoingQuestion(ACTIONS.DEAPPROVAL.text, bill)
}

export function inactivationQuestion(bill: Bill): string {
  const isTied = bill.billDetail.some(({ isReturn }) => isReturn)
  return undoingQuestion(ACTIONS.INACTIVE.text, bill, isTied ? ['并解除因缴款单退货导致的商品关联关系'] : [])
}

// The menu

export function saleMenu<Entry>(bill: Bill, may: Permissions, place: Place, buttons: Record<'copy' | 'new' | 'cancel' | 'red', Entry> & { shares: Entry[] }, isCopy = false): Entry[] {
  const startsOthers = !isOnTheSpot(bill, place)
  return compact([
    may.new_copy && startsOthers && !originOf(bill).isExhibitIn && buttons.copy,
    may.new && startsOthers && buttons.new,
    may.cancel && buttons.cancel,
    may.red && buttons.red,
    // Nobody else could see a copy that isn't saved yet.
    ...isCopy ? [] : buttons.shares,
  ])
}

/** The edit page also says whether the bill is a copy, and saves it before others get it. */
type SharingPage = SavedTradePage & Partial<Pick<EditPage, 'isCopy' | 'whenSaved'>>

function sharing(pass: (bill: SharedBill) => unknown): Button<SharingPage>['run'] {
  return ({ trade, bill, whenSaved = pass => pass(bill) }) => whenSaved(({ id, billNo = '', billCatId, billCatName = trade.cat.name, customerName }) =>
    pass({ billId: id, billNo, billCatId, billCatName, customerName }))
}

export function useSaleMenu(start: Start) {
  const createBill = useCreate()
  const share = useShare(start.trade.cat)

  const buttons = {
    copy: toCopy,
    new: toAnother(() => createBill(start)),
    cancel: ending(ACTIONS.CANCEL),
    red: ending(ACTIONS.RED),
    shares: [
      { text: '分享链接', icon: 'weixin', run: sharing(share.link) },
      { text: '分享图片', icon: 'weixin', run: sharing(share.image) },
      // On iOS, other apps can't be handed a table.
      ...isIOS() ? [] : [{ text: '分享excel', icon: 'weixin', run: sharing(share.excel) }],
      { text: '保存图片', icon: 'download', run: sharing(share.saveImage) },
    ],
  }

  return ({ bill, permissions, place, isCopy }: SharingPage): Button<SharingPage>[] =>
    [...foldButtons, ...saleMenu<Button<SharingPage>>(bill, permissions, place, buttons, isCopy)]
}
