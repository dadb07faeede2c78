import type { Standing, TradeActionKind } from './actions'
import type { Whole, Write } from '@/composables/useWrite'
import type { Tried } from '@/store/doubts'
import { fingerprint } from '@/common/utils/fingerprint'
import { storedAs } from '@/composables/useWrite'
import { doubts } from '@/store/doubts'
import { getActionByCode, STATES } from './actions'

/** What an action looks for when its answer is lost: the stored bill, if that shows that it was done. */
export function asDone<B extends Standing>({ isDone }: Pick<TradeActionKind, 'isDone'>, read: () => Promise<B | null | undefined>) {
  return storedAs(read, stored => isDone?.(stored))
}

/** What the server decides, or the page anew for each try. The user sees no difference. */
const NOT_CONTENT = [
  'id',
  'parentId',
  'receiverTime',
  'tblActions',
  'updateTime',
  'updateName',
  'billPayState',
  'payStatus',
  'payStatusName',
  'payOrderId',
]

/** By this a bill is known again as what was sent. */
export const contentOf = (body: object) => fingerprint(body, NOT_CONTENT)

/** The bill was sent with just this content, however it was paid, and no answer has come. */
export const isSent = (id: string, body: object) => doubts.get(id)?.content?.split(' ')[0] === contentOf(body)

/** A stored bill tells when it was saved last. */
type Stored = Standing & { updateTime?: string }

interface Sending<B extends Stored> extends Pick<Whole<B>, 'overtaken'> {
  /** As the page has it. */
  bill: Stored
  /** What is sent of it. */
  body: object
  /** The rest of that, where the page on which the bill is entered doesn't know how it is paid. */
  paid?: object
  /** The code of the action that is sent with it. */
  action: number
  read: () => Promise<B | null | undefined>
  /** Under this id the server has another bill of the user's: what was typed next must not take its place. */
  isOther?: (stored: B) => boolean
}

/**
 * How a bill that is sent whole tells what has become of it: by the state that the action leads to,
 * or else by having been saved since. An earlier try has closed it if it stands elsewhere than on the page.
 */
export function arrivalOf<B extends Stored>({ bill, body, paid, action, read, isOther, overtaken }: Sending<B>): Pick<Write<B>, 'landed' | 'whole'> {
  const isNew = [undefined, STATES.DRAFT.code].includes(bill.billState && Number(bill.billState))
  const standsAt = isNew ? STATES.SAVED.code : Number(bill.billState)
  const { isDone } = getActionByCode(action) ?? {}
  const moves = isDone && !isDone(bill) ? isDone : undefined
  /** The version that this save takes the place of; nothing while the server has none. */
  let replaced: Stored | undefined = isNew ? undefined : bill

  async function landed(earlier?: Tried) {
    const stored = await read()
    if (!stored)
      return undefined
    if (!earlier)
      return (moves ? moves(stored) : !replaced || stored.updateTime !== replaced.updateTime) ? stored : undefined
    replaced = stored
    return Number(stored.billState) !== standsAt || isOther?.(stored) ? stored : undefined
  }

  return { landed, whole: { content: [body, ...paid ? [paid] : []].map(contentOf).join(' '), leadsTo: stored => Boolean(moves?.(stored)), overtaken } }
}
