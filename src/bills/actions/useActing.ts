import type { Standing, TradeActionKind } from '../core/actions'
import type { Grants } from '../core/permissions'
import type { BillKey } from '@/api/bill'
import type { PlainNews } from '@/common/utils/news'
import { onBeforeUnmount } from 'vue'
import { navigateTo, redirectTo } from '@/common/utils/navigation'
import { askUser } from '@/common/utils/plugin'
import { holdTaps } from '@/common/utils/taps'
import { toast } from '@/common/utils/toast'
import { useWayOut } from '@/composables/useWayOut'
import { useWrite } from '@/composables/useWrite'
import { newsOf } from '../core/arrival'

/** How long a toast can be read before the next page opens, in ms. */
const READING = 1500

/** What every stored bill has, whatever its type. */
export interface ActedBill {
  id: string
  billNo?: string
  billCatId?: number
  tblActions?: Grants
}

/** What follows an action: a toast that names what was `done`, and the page at `url`. */
export interface Outcome {
  done?: string
  url: string
  /** Opens another page above the one at `url`, without waiting for the toast. */
  above?: () => void
}

interface ActingSource {
  act: (bills: BillKey[], path: string, ignoreError: boolean) => Promise<unknown>
  /** The bill as the server has it, which tells whether an action was done, and at what business time. */
  read: (id: string) => Promise<Standing & Pick<BillKey, 'businessTime'> | null | undefined>
  /** The news for the lists that show the bill. */
  tells: readonly PlainNews[]
  /** The page takes input, which would be lost when it closes: nothing can be touched while the toast of success shows. */
  takesInput?: boolean
  /** Called when a request has failed. The bill may have changed all the same, by this request or by somebody else. */
  failed?: () => void
}

/** What the buttons of a bill's page use: `act` sends an action to the server, `moveOn` shows its success and opens the next page. */
export function useActing(source: ActingSource) {
  const way = useWayOut()
  const { write } = useWrite()

  let doneAt: number | undefined
  /** The toast of success still shows: the buttons are those of the bill as it was, and do nothing. */
  const isEnding = () => doneAt !== undefined && Date.now() - doneAt < READING

  function act(key: BillKey, action: TradeActionKind, done: () => void) {
    const isDone = (stored: Standing) => Boolean(action.isDone?.(stored))
    const isSet = key.needUpdateBusinessTime && key.businessTime
    return write({
      record: key.billId,
      send: ignoreError => source.act([key], action.subUrl, ignoreError),
      closing: {
        read: () => source.read(key.billId),
        isClosed: isDone,
        isSame: stored => isDone(stored) && (!isSet || stored.businessTime === key.businessTime),
        // The action was done already, with another business date: by an earlier request, or by somebody else.
        async overtaken(stored) {
          const content = `${newsOf('单据', stored)}，业务日期为${stored.businessTime}，请核对。`
          await askUser({ title: '提示', content, showCancel: false, confirmText: '知道了', maskClick: false })
          done()
          return true
        },
      },
      done() {
        done()
        // On a page that stays, another button stands under the finger now.
        if (!isEnding())
          holdTaps()
      },
      failed: source.failed,
      tells: source.tells,
    })
  }

  // The toast may block all taps: it must not outlast the page if the user leaves early.
  onBeforeUnmount(() => doneAt !== undefined && uni.hideToast())

  function moveOn({ done, url, above }: Outcome) {
    if (above) {
      return way.leave(() => {
        if (done)
          toast(`${done}成功`)
        redirectTo(url)
        above()
      })
    }
    if (!done)
      return way.leave(() => redirectTo(url))
    doneAt = Date.now()
    uni.showToast({ title: `${done}成功`, icon: 'none', duration: READING, mask: source.takesInput && !way.isLeft() })
    way.leaveLater(() => redirectTo(url), READING)
  }

  return { way, write, act, moveOn, isEnding, open: (url: string) => way.leave(() => navigateTo(url)) }
}

export type Acting = ReturnType<typeof useActing>
