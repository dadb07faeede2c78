import type { Trade } from './types'
import type { Bill } from '@/api/bill'
import { storage } from '@/common/utils/storage'
import { useResend } from '@/composables/useResend'
import { openDraft } from '@/store/drafts'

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
  fits: (sent: Sent) => boolean
  /** Of the button that takes this road, where it has a word of its own. */
  text?: string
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
  const draft = openDraft(keys.add)
  if (draft?.bill.id === bill.id)
    draft.close()
  for (const key of [keys.party, keys.warehouse, ...keys.others ?? []])
    storage.remove(key)
}

type Masked = <Result>(step: () => Promise<Result>, title?: string) => Promise<Result>

/** Sends a bill by the first road that fits, and tells whether there was one. Draft and list are seen to here, for all roads. */
export function useRoads<Sent extends Submission>(roads: Road<Sent>[], withMask: Masked) {
  // Only the bill is copied for "仍然执行": the rest has no state.
  const send = useResend(async (ignoreError, bill: Bill, taken: () => [Road<Sent>, Sent]) => {
    const [road, first] = taken()
    const sent = { ...first, bill }
    const saved = await withMask(() => road.send(sent, ignoreError), '保存中')
    forget(sent)
    uni.$emit(sent.trade.names.listRefresh)
    road.after(sent, saved ?? {})
  })

  return async function submit(sent: Sent): Promise<boolean> {
    const road = roads.find(({ fits }) => fits(sent))
    if (road)
      await send(sent.bill, () => [road, sent])
    return Boolean(road)
  }
}
