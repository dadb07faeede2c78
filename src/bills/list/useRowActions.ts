import type { Look } from '../actions/button'
import type { ActedBill } from '../actions/useActing'
import type { BillKey } from '@/api/bill'
import type { Finding } from '@/common/utils/request'
import { getTlbList } from '@/common/utils/auth'
import { navigateTo } from '@/common/utils/navigation'
import { askUser } from '@/common/utils/plugin'
import { useMask } from '@/composables/useMask'
import { useResend } from '@/composables/useResend'
import { useWayOut } from '@/composables/useWayOut'
import { keyOf } from '../actions/button'
import { getTblRowBtnPerm, GRANT_KEYS } from '../core/permissions'

type RowRequest = (ignoreError: boolean) => Promise<{ handles?: Finding[] } | null | void>

/** What a button of a row sees of its list. */
export interface RowPage<Row> {
  bill: Row
  /** Sends under the mask, repeats after "仍然执行", says what the server remarks, and loads the list again. */
  send: (request: RowRequest) => Promise<void>
  /** Some pages are only known once the bill has been asked for. */
  open: (page: string | Promise<string>) => Promise<void>
  reload: () => void
}

export interface RowButton<Row> extends Partial<Look> {
  /** Of the grant that offers it. Without a text of its own, the tenant's setup names it. */
  code: number
  run: (page: RowPage<Row>) => unknown
}

type Act = (bills: BillKey[], ignoreError: boolean) => ReturnType<RowRequest>

/** The usual button of a row: it sends the bill's key, after a question if there is one. */
export function rowAct<Row extends ActedBill>(look: Omit<RowButton<Row>, 'run'>, act: Act, asks?: (bill: Row) => string): RowButton<Row> {
  async function run({ bill, send }: RowPage<Row>) {
    if (!asks || await askUser({ content: asks(bill) }))
      await send(ignoreError => act([keyOf(bill)], ignoreError))
  }
  return { ...look, run }
}

/** Those that the user may use on that bill, in the order and the words of the tenant's setup. */
export function granted<Row extends ActedBill>(buttons: RowButton<Row>[], { tblActions }: Row): (RowButton<Row> & Look)[] {
  return (getTlbList() ?? []).flatMap(({ code, label }) => {
    const button = buttons.find(button => button.code === Number(code))
    return button && getTblRowBtnPerm(tblActions, GRANT_KEYS.listRow, button.code) ? { text: label, ...button } : []
  })
}

/** Bills that are acted on from their rows. */
export function useRowActions<Row>(reload: () => void) {
  const { leave } = useWayOut()
  const { withMask, attempt } = useMask()

  const send = useResend(async (ignoreError, request: RowRequest) => {
    const answer = await withMask(() => request(ignoreError))
    const title = answer?.handles?.[0]?.handleMsg
    if (title)
      uni.showToast({ title, icon: 'none', duration: 1000 })
    reload()
  })

  async function open(answer: string | Promise<string>) {
    const page = typeof answer === 'string' ? answer : await attempt(() => answer)
    if (page)
      leave(() => navigateTo(page))
  }

  return { open, act: (bill: Row, button: Pick<RowButton<Row>, 'run'>) => button.run({ bill, send, open, reload }) }
}
