import type { Bar } from '../../actions/button'
import type { Permissions } from '../../core/permissions'
import type { Place } from '../../trade/place'
import type { Bill } from '@/api/bill'
import { compact } from 'es-toolkit'
import { STATES } from '../../core/actions'
import { PAY_STATUS } from '../../settlement/rules/payStatus'
import { billButtons } from './constants'
import { isOnTheSpot, originOf } from './origin'

/** `change` leads to the edit page, or saves there. A bill that is in effect isn't edited: that page has no `effective`. */
export type SaleBarButtons<Entry> = Record<'change' | 'approval' | 'deapproval' | 'active' | 'feeActive' | 'verifyBill' | 'unverifyBill', Entry> & {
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

type SaleMenuButtons<Entry> = Record<'copy' | 'new' | 'cancel' | 'red', Entry> & { shares: Entry[] }

export function saleMenu<Entry>(bill: Bill, may: Permissions, place: Place, buttons: SaleMenuButtons<Entry>): Entry[] {
  const startsOthers = !isOnTheSpot(bill, place)
  // A copy that isn't saved yet: nobody else could see it.
  const shares = bill.billState === STATES.DRAFT.code ? [] : buttons.shares
  return compact([
    may.new_copy && startsOthers && !originOf(bill).isExhibitIn && buttons.copy,
    may.new && startsOthers && buttons.new,
    may.cancel && buttons.cancel,
    may.red && buttons.red,
    ...shares,
  ])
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
  return undoingQuestion(billButtons.deapproval.text, bill)
}

export function inactivationQuestion(bill: Bill): string {
  const isTied = bill.billDetail.some(({ isReturn }) => isReturn)
  return undoingQuestion(billButtons.inactive.text, bill, isTied ? ['并解除因缴款单退货导致的商品关联关系'] : [])
}
