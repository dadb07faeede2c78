import type { Button } from '../actions/button'
import type { TradeActionKind } from '../core/actions'
import type { EditPage, Then } from './useEdit'
import { compact } from 'es-toolkit'
import { toast } from '@/common/utils/toast'
import { act } from '../actions/button'
import { ACTIONS } from '../core/actions'
import { toSettlement } from '../trade/buttons'

/** Saves the edited bill and does the action, in one request. */
export function saving({ code, text, icon }: Pick<TradeActionKind, 'code' | 'text' | 'icon'>, then?: Then): Button<EditPage> {
  return { text, icon, run: page => page.submit(code, text, then) }
}

/** Marks a bill as compared with its paper, or takes the mark back. Other changes aren't saved by that: if there are any, the page stays. */
export function verifying(action: TradeActionKind, verifyState: 0 | 1): Button<EditPage> {
  return act<EditPage>(action, {
    after({ bill, isChanged, detailUrl }) {
      if (!isChanged())
        return { done: action.text, url: detailUrl(bill.id) }
      bill.verifyState = verifyState
      toast(`${action.text}成功`)
    },
  })
}

/** The buttons that send a changed bill before it is printed. With `settles`, `FEE_ACTIVE` leads to the settlement page. */
export function beforePrinting({ permissions: may }: EditPage, settles = true): Button<EditPage>[] {
  const printing = ({ code, text }: TradeActionKind): Button<EditPage> => ({ text, run: page => page.submit(code, text, { prints: true }) })
  const active = printing(ACTIONS.ACTIVE)
  return compact([
    printing(ACTIONS.UPDATE),
    may.approval && printing(ACTIONS.APPROVAL),
    may.active && active,
    may.fee_active && (settles ? toSettlement(ACTIONS.FEE_ACTIVE, 'printedBill') : !may.active && active),
  ])
}
