import type { BillKey } from '@/api/bill'
import type { Finding } from '@/common/utils/request'
import { getTlbList } from '@/common/utils/auth'
import { hideLoading, loading } from '@/common/utils/index'
import { showModal } from '@/common/utils/plugin'
import { useResend } from '@/composables/useResend'
import { getTblRowBtnPerm, GRANT_KEYS } from '../core/permissions'

export interface ListedBill {
  id: string
  billNo?: string
  billCatId: number
  tblActions?: Record<string, number[]>
}

/** What can be done with a bill from its row. The tenant's setup names it. */
export type RowAction<Row> = {
  code: number
  /** The end of its path. */
  action: string
  /** Asked before it is done. */
  question?: (bill: Row) => string
} | {
  code: number
  /** The page where it goes on. */
  pageOf: (bill: Row) => Promise<string>
}

export interface ActedOn<Row> {
  actions: RowAction<Row>[]
  act: (bills: BillKey[], action: string, ignoreError: boolean) => Promise<{ handles?: Finding[] } | null>
}

interface RowSteps {
  done: () => void
  openPage: (page: Promise<string>) => void
}

/** Bills that are acted on from their rows. */
export function useRowActions<Row extends ListedBill>(list: ActedOn<Row>, { done, openPage }: RowSteps) {
  const send = useResend(async (ignoreError, bill: BillKey, action: string) => {
    loading()
    const answer = await list.act([bill], action, ignoreError).finally(hideLoading)
    const title = answer?.handles?.[0]?.handleMsg
    if (title)
      uni.showToast({ title, icon: 'none', duration: 1000 })
    done()
  })

  function act(bill: Row, step: RowAction<Row>) {
    if ('pageOf' in step)
      return openPage(step.pageOf(bill))
    const { action, question } = step
    const { id: billId, billNo, billCatId } = bill
    const go = () => send({ billId, billNo, billCatId }, action)
    if (question)
      showModal({ content: question(bill), success: ({ confirm }) => confirm && go() })
    else
      go()
  }

  /** What the user may do with that bill, in the order and the words of the tenant's setup. */
  function actionsOf({ tblActions }: Row) {
    return (getTlbList() ?? []).flatMap(({ code, label }) => {
      const action = list.actions.find(action => action.code === Number(code))
      return action && getTblRowBtnPerm(tblActions, GRANT_KEYS.listRow, action.code) ? { ...action, text: label } : []
    })
  }

  return { act, actionsOf }
}
