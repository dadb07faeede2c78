import type { Permissions } from '../../core/permissions'
import type { BillBar, BillButton, Place } from '../../core/types'
import type { Bill } from '@/api/bill'
import { STATES } from '../../core/actions'
import { PAY_STATUS } from '../../settlement/rules/payStatus'
import { billButtons as buttons } from './constants'
import { isOnTheSpot, originOf } from './origin'

export function saleBar(bill: Bill, may: Permissions, { page }: Place): BillBar {
  const sub: BillButton[] = []
  let main: BillButton | undefined
  if (may.billcomparing && bill.billState !== STATES.INVALID.code)
    sub.push(bill.verifyState === 1 ? buttons.unverifyBill : buttons.verifyBill)
  if (bill.billState === STATES.VALID.code) {
    main = buttons.receipt
    if (may.inactive)
      sub.push(buttons.inactive)
  }
  else {
    if (may.active)
      main = buttons.active
    // Goods that were promised earlier bring no money that could be settled.
    if (may.fee_active)
      main = originOf(bill).isExhibitIn ? buttons.active : buttons.feeActive
    if (may.approval)
      main = buttons.approval
    const others = [
      ...may.update ? [page === 'edit' ? buttons.save : buttons.edit] : [],
      ...may.deapproval ? [buttons.deapproval] : [],
    ]
    main ??= others.shift()
    sub.push(...others)
  }
  return { main, sub: sub.reverse() }
}

export function saleMenu(bill: Bill, may: Permissions, place: Place): BillButton[] {
  const hidden: BillButton[] = [
    ...isOnTheSpot(bill, place) ? [buttons.new, buttons.copy] : [],
    ...originOf(bill).isExhibitIn ? [buttons.copy] : [],
    // A copy that isn't saved yet: nobody else could see it.
    ...bill.billState === STATES.DRAFT.code ? [buttons.share, buttons.shareImage, buttons.shareExcel, buttons.saveImage] : [],
  ]
  return Object.values<BillButton>(buttons).filter(button =>
    button.more && !hidden.includes(button) && (!button.perm || may[button.perm as keyof Permissions]))
}

/** Says what else the action undoes. */
export function saleQuestion(button: BillButton, { billNo, billPayment = [], billDetail }: Bill): string {
  const { text } = button
  if (button !== buttons.inactive && button !== buttons.deapproval)
    return `您确定要${text}此销售单"${billNo}"吗？`
  const consequences = [
    billPayment.some(({ acctAttr, payStatus }) => acctAttr && payStatus === PAY_STATUS.PAID) && '本笔存在支付完成的流水',
    button === buttons.inactive && billDetail.some(({ isReturn }) => isReturn) && '并解除因缴款单退货导致的商品关联关系',
  ].filter(Boolean)
  return consequences.length
    ? `将对单据进行${text}操作，${consequences.join('，')}，请确认是否继续？`
    : `您确定要${text}此销售单吗？`
}
