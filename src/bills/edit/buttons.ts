import type { Button, Look } from '../actions/button'
import type { ActionLook } from '../trade/buttons'
import type { EditPage } from './useEdit'
import { act } from '../actions/button'

/** Saves the bill as it stands, and takes the button's action with it. */
export function saving({ text, icon, actionKind }: Look & { actionKind: number }): Button<EditPage> {
  return { text, icon, run: page => page.submit(actionKind, text) }
}

/** Marks a bill as compared with its paper, or not. That says nothing about what is still being edited. */
export function verifying(look: ActionLook, verifyState: 0 | 1): Button<EditPage> {
  return act<EditPage>(look, {
    after({ bill, isChanged, detailUrl, tellList }) {
      if (!isChanged())
        return { done: look.text, url: detailUrl(bill.id) }
      bill.verifyState = verifyState
      tellList()
      uni.showToast({ title: `${look.text}成功`, icon: 'none' })
    },
  })
}
