import type { Look } from '../actions/button'
import type { ActedBill } from '../actions/useActing'
import type { Standing, TradeActionKind } from '../core/actions'
import type { BillKey, Handled } from '@/api/bill'
import { getTlbList } from '@/common/utils/auth'
import { navigateTo } from '@/common/utils/navigation'
import { askUser } from '@/common/utils/plugin'
import { useWayOut } from '@/composables/useWayOut'
import { useWrite } from '@/composables/useWrite'
import { keyOf } from '../actions/button'
import { asDone } from '../core/arrival'
import { getTblRowBtnPerm, GRANT_KEYS } from '../core/permissions'

/** The page that a row leads to. For some, the bill has to be read first, and then the user may have to answer a question. */
export type RowAddress = string | Promise<string | (() => Promise<string>)>

/** What a button of a row sees of its list. */
export interface RowPage<Row> {
  bill: Row
  write: ReturnType<typeof useWrite>['write']
  open: (page: RowAddress) => Promise<void>
  reload: () => void
}

export interface RowButton<Row> extends Partial<Look> {
  /** Code of the grant that offers the button. Without a `text`, the tenant's setup names it. */
  code: number
  run: (page: RowPage<Row>) => unknown
}

/** How the bills of a list are acted on, and read one by one. */
export interface RowActs<Row> {
  doAction: (bills: BillKey[], path: string, issync: number, ignoreError: boolean) => Promise<Handled | null>
  read: (bill: Row) => Promise<Standing | null | undefined>
}

interface RowStep<Row> extends Partial<Look> {
  /** The question that the user is asked before the action, in place of its usual one. */
  asks?: (bill: Row) => string
  /** What is sent besides the bill's id, number and category. */
  key?: (bill: Row) => Partial<BillKey>
}

/** The usual button of a row: it sends the bill's key to the path of the action. */
export function rowAct<Row extends ActedBill>(action: TradeActionKind, acts: RowActs<Row>, { asks = action.asks, key, ...look }: RowStep<Row> = {}): RowButton<Row> {
  async function run({ bill, write, reload }: RowPage<Row>) {
    if (asks && !await askUser({ content: asks(bill) }))
      return
    const sent = [{ ...keyOf(bill), ...key?.(bill) }]
    await write<Handled | null, Standing>({
      record: bill.id,
      send: ignoreError => acts.doAction(sent, action.subUrl, 1, ignoreError),
      landed: asDone(action, () => acts.read(bill)),
      done(answer) {
        const remark = (answer as Handled | null)?.handles?.[0]?.handleMsg
        if (remark)
          uni.showToast({ title: remark, icon: 'none', duration: 1000 })
        reload()
      },
    })
  }
  return { code: action.code, ...look, run }
}

/** The buttons that the user may use on that bill, in the order and the words of the tenant's setup. */
export function granted<Row extends ActedBill>(buttons: RowButton<Row>[], { tblActions }: Row): (RowButton<Row> & Look)[] {
  return (getTlbList() ?? []).flatMap(({ code, label }) => {
    const button = buttons.find(button => button.code === Number(code))
    return button && getTblRowBtnPerm(tblActions, GRANT_KEYS.listRow, button.code) ? { text: label, ...button } : []
  })
}

/** Bills that are acted on from their rows. */
export function useRowActions<Row>(reload: () => void) {
  const { leave } = useWayOut()
  const { write, attempt } = useWrite()

  async function open(answer: RowAddress) {
    const found = typeof answer === 'string' ? answer : await attempt(() => answer)
    const page = typeof found === 'function' ? await found() : found
    if (page)
      leave(() => navigateTo(page))
  }

  return { open, act: (bill: Row, button: Pick<RowButton<Row>, 'run'>) => button.run({ bill, write, open, reload }) }
}
