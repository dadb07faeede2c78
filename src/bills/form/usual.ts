import type { Button } from '../actions/button'
import type { TradeActionKind } from '../core/actions'
import type { Trade } from '../trade/types'
import type { Form, FormSteps } from './useForm'
import { ACTIONS } from '../core/actions'
import { isTurnedRound } from '../settlement/rules/amounts'

/** Saves the new bill and does the action, in one request. */
export const submitting = ({ code, text }: TradeActionKind): Button<FormSteps> => ({ text, run: ({ submit }) => submit(code) })

export const formButtons = {
  approve: submitting(ACTIONS.APPROVAL),
  save: submitting(ACTIONS.UPDATE),
  settle: { text: '保存并结算', run: ({ settle }) => settle() },
} satisfies Record<string, Button<FormSteps>>

/** `words`: what this type calls the person who answers for a bill (`handler`), and its amount (`due`). */
export function headerChecks({ amounts }: Pick<Trade, 'amounts'>, words: { handler: string, due: string }): Form['checks'] {
  return {
    warehouseName: ({ warehouseName }) => warehouseName ? '' : '请选择仓库',
    handledName: ({ handledName }) => handledName ? '' : `请选择${words.handler}`,
    departmentName: ({ departmentName }) => departmentName ? '' : '请选择部门',
    eraseOddAmount(bill) {
      const { total, due } = amounts(bill)
      return isTurnedRound(total, due) ? `抹零前后${words.due}须同向` : ''
    },
  }
}
