import type { Trade } from './types'
import type { Bill } from '@/api/bill'
import type { useWrite } from '@/composables/useWrite'
import { cloneDeep } from 'es-toolkit'
import { storage } from '@/common/utils/storage'
import { closeDraft } from '@/store/drafts'
import { arrivalOf } from '../core/arrival'

/** A bill on its way to the server. */
export interface Submission {
  trade: Trade
  /** As it is to be stored, with its payments. */
  bill: Bill
  /** The page whose bill it is, also when a settlement page sends it. */
  from: 'add' | 'edit' | 'detail' | 'list'
  actionKind: number
  /** The way out of the page that sends it. */
  leave: (way: () => void) => void
}

/** Takes a bill to the server, and says what follows. */
export interface Road<Sent extends Submission = Submission> {
  /** Of the button that takes this road, where it has a word of its own. */
  text?: string
  /** What this road changes in a submission before it is sent. */
  takes?: (sent: Sent) => Partial<Submission>
  send: (sent: Sent, ignoreError: boolean) => Promise<Partial<Bill> | null | void>
  after: (sent: Sent, saved: Partial<Bill>) => void
}

/** The `send` of the usual road. */
export function sendWhole({ trade, bill, actionKind }: Submission, ignoreError: boolean) {
  return trade.api.save(trade.body(bill), actionKind, ignoreError)
}

/** The server has the bill: only now it may go from the phone. */
function forget({ trade: { names: { keys } }, bill, from }: Submission) {
  storage.remove(keys.data)
  if (from !== 'add')
    return
  closeDraft(keys.add, bill.id)
  for (const key of [keys.party, keys.warehouse, ...keys.others ?? []])
    storage.remove(key)
}

/** Sends a bill by that road. Draft and list are seen to here, for all roads. */
export function useRoads(write: ReturnType<typeof useWrite>['write']) {
  return async function send<Sent extends Submission>(road: Road<Sent>, submission: Sent): Promise<void> {
    const taken = { ...submission, ...road.takes?.(submission) }
    const sent = { ...taken, bill: cloneDeep(taken.bill) }
    await write<Partial<Bill> | null | void>({
      record: sent.bill.id,
      send: ignoreError => road.send(sent, ignoreError),
      ...arrivalOf(sent.bill, sent.actionKind, () => sent.trade.api.detailByid({ id: sent.bill.id })),
      done(saved) {
        forget(sent)
        road.after(sent, saved ?? {})
      },
      tells: [sent.trade.names.listRefresh],
      title: '保存中',
    })
  }
}
