import type { Trade } from './types'
import type { Bill } from '@/api/bill'
import type { PlainNews } from '@/common/utils/news'
import type { useWrite } from '@/composables/useWrite'
import { cloneDeep } from 'es-toolkit'
import { redirectTo } from '@/common/utils/navigation'
import { storage } from '@/common/utils/storage'
import { doubts } from '@/store/doubts'
import { closeDraft } from '@/store/drafts'
import { arrivalOf } from '../core/arrival'
import { beginFor } from '../core/versions'
import { paymentVersionsOf, versionsOf } from './versions'

/** A bill on its way to the server. */
export interface Submission {
  trade: Trade
  /** As it is to be stored, with its payments. */
  bill: Bill
  /** The page that the bill comes from, also when a settlement page sends it. */
  from: 'add' | 'edit' | 'detail' | 'list'
  actionKind: number
  /** The way out of the page that sends it. */
  leave: (way: () => void) => void
  /** Goes on with `next`, a new bill, on the page that the bill comes from. Left out if no lines are entered on that page. */
  goOn?: (next: Bill) => void
  /** It was refused, or no answer has come. */
  failed?: () => void
}

/** Takes a bill to the server, and says what follows. */
export interface Road<Sent extends Submission = Submission> {
  /** Text of the button that takes this road, if it isn't the usual one. */
  text?: string
  /** What this road changes in a submission before it is sent. */
  takes?: (sent: Sent) => Partial<Submission>
  send: (sent: Sent, ignoreError: boolean) => Promise<Partial<Bill> | null | void>
  after: (sent: Sent, saved: Partial<Bill>) => void
  /** Leads to where the bill is seen as it is stored: its detail page, when left out. */
  show?: (sent: Sent) => void
  /** News for pages that show the bill, besides the list of its type. */
  tells?: (sent: Sent) => readonly PlainNews[]
}

/** The `send` of the usual road. */
export function sendWhole({ trade, bill, actionKind }: Submission, ignoreError: boolean) {
  return trade.api.save(trade.body(bill), actionKind, ignoreError)
}

/** Whether the whole bill is sent. Other pages only read it, and send how it is paid. */
const isWhole = ({ from }: Submission) => from === 'add' || from === 'edit'

/** The server has the bill: only now it may go from the phone. */
function forget(sent: Submission) {
  const { trade, bill, from } = sent
  const { keys } = trade.names
  storage.remove(keys.data)
  // A new bill whose answer was lost can be corrected on its edit page while its draft is still there: that goes too.
  // But if the user has given the bill up, the draft with this id is already his next bill.
  if (from === 'add' || (from === 'edit' && !doubts.wasGivenUp(bill.id)))
    closeDraft(keys.add, bill.id)
  if (from !== 'add')
    return
  for (const key of [keys.party, keys.warehouse, ...keys.others ?? []])
    storage.remove(key)
}

function showStored({ trade, bill, from, leave }: Submission) {
  leave(() => redirectTo(`${trade.names.pages.detail}?billId=${bill.id}&isAdd=${from === 'add'}`))
}

/** Sends a bill by the given road. For all roads, it also closes the draft and tells the list. */
export function useRoads({ write, attempt }: Pick<ReturnType<typeof useWrite>, 'write' | 'attempt'>) {
  return async function send<Sent extends Submission>(road: Road<Sent>, submission: Sent): Promise<void> {
    const taken = { ...submission, ...road.takes?.(submission) }
    const sent = { ...taken, bill: cloneDeep(taken.bill) }
    const { trade, bill, actionKind, goOn } = sent
    const { show = showStored } = road
    const versions = isWhole(sent) ? versionsOf(trade) : paymentVersionsOf(trade)
    await write<Partial<Bill> | null | void, Bill>({
      ...arrivalOf(versions, {
        bill,
        action: { code: actionKind },
        show() {
          forget(sent)
          show(sent)
        },
        goOn: goOn && (async (rest) => {
          const next = await attempt(() => beginFor(versions, rest))
          if (next) {
            goOn(next)
            closeDraft(trade.names.keys.add, bill.id)
          }
          return Boolean(next)
        }),
      }),
      send: ignoreError => road.send(sent, ignoreError),
      done(saved) {
        forget(sent)
        road.after(sent, saved ?? {})
      },
      failed: sent.failed,
      tells: [trade.names.listRefresh, ...road.tells?.(sent) ?? []],
      title: '保存中',
    })
  }
}
