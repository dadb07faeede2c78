import type { Button, Look } from '../actions/button'
import type { ActionLook } from '../trade/buttons'
import type { EditPage } from './useEdit'
import { compact } from 'es-toolkit'
import { toast } from '@/common/utils/toast'
import { act } from '../actions/button'
import { ACTIONS } from '../core/actions'
import { toSettlement } from '../trade/buttons'

/** Saves the bill as it stands, and takes the button's action with it. */
export function saving({ text, icon, actionKind }: Look & { actionKind: number }): Button<EditPage> {
  return { text, icon, run: page => page.submit(actionKind, text) }
}

/** Marks a bill as compared with its paper, or not. That says nothing about what is still being edited. */
export function verifying(look: ActionLook, verifyState: 0 | 1): Button<EditPage> {
  return act<EditPage>(look, {
    after({ bill, isChanged, detailUrl }) {
      if (!isChanged())
        return { done: look.text, url: detailUrl(bill.id) }
      bill.verifyState = verifyState
      toast(`${look.text}成功`)
    },
  })
}

/** What a changed bill may go through before it is printed. One that `settles` takes effect on the settlement page. */
export function beforePrinting({ permissions: may }: EditPage, settles = true): Button<EditPage>[] {
  const printing = (text: string, actionKind: number): Button<EditPage> => ({ text, run: page => page.submit(actionKind, text, { prints: true }) })
  const active = printing('生效', ACTIONS.ACTIVE.code)
  return compact([
    printing('保存', ACTIONS.UPDATE.code),
    may.approval && printing('审核', ACTIONS.APPROVAL.code),
    may.active && active,
    may.fee_active && (settles ? toSettlement(active, 'edit=true&submit=true&path=edit&print=true') : !may.active && active),
  ])
}
