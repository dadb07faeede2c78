import type { Gate, Trade, TradePage } from '../../trade/types'
import type { Bill, Line } from '@/api/bill'
import { proxyRefs, ref, shallowRef, toRaw } from 'vue'
import { contentOf } from '@/common/utils/content'
import { storage } from '@/common/utils/storage'
import { useHandOver } from '@/composables/useHandOver'
import { useMask } from '@/composables/useMask'
import { cameAlong } from '../../lines/links'
import { bringingLines, getRelatedLines } from './reprice'

/** Asks the server for the related goods of those on the bill, and offers them to the user. */
export function useRelatedGoods(trade: Trade, isOffered: (bill: Bill) => boolean = () => true, find = getRelatedLines) {
  const { isBusy, attempt } = useMask()

  const offered = shallowRef<Line[]>([])
  const isOpen = ref(false)
  const hasNothing = ref(false)
  let asking: Bill | undefined
  let answer: (lines?: Line[]) => void = () => {}

  /** The related lines to take over; often an empty list. Undefined when the user declines, or the server can't tell. */
  async function ask(bill: Bill): Promise<Line[] | undefined> {
    if (isBusy.value)
      return undefined
    asking = bill
    // Lines that were taken from another bill are left out: their related goods came with them.
    const lines = toRaw(bill.billDetail).filter(({ busiOrderGoodsId }) => !busiOrderGoodsId)
    const found = await attempt(() => find(lines, { billId: bill.id, partyId: bill.customerId ?? '' }, trade), '查询中')
    if (!found?.length)
      return found
    offered.value = found
    isOpen.value = true
    return new Promise(resolve => answer = resolve)
  }

  function close(isTaken: boolean) {
    isOpen.value = false
    answer(isTaken ? offered.value : undefined)
    answer = () => {}
  }

  let opened: Line | undefined
  const toEditor = useHandOver(trade.names.line, ([edited]) => {
    offered.value = offered.value.map(line => line === opened && edited ? edited : line)
  })

  function edit(line: Line) {
    opened = line
    storage.set(trade.names.keys.data, toRaw(asking))
    toEditor(line, 'isEdit=true')
  }

  /** The lines whose related goods are on the bill already. Unless these lines change, the gate doesn't ask again. */
  let known = ''
  const askedFor = ({ billDetail }: Bill) => contentOf([billDetail.length, bringingLines(toRaw(billDetail))])

  /** Notes that the bill has its related lines already, as a stored bill does. */
  function know(bill: Bill): Bill {
    known = askedFor(bill)
    return bill
  }

  /** Asks for the related lines, and puts them in the place of all earlier ones. */
  async function renew({ bill, setLines }: TradePage): Promise<Line[] | undefined> {
    const lines = await ask(bill)
    if (lines) {
      setLines([...toRaw(bill.billDetail).filter(line => !cameAlong(line)), ...lines])
      know(bill)
    }
    return lines
  }

  async function take(page: TradePage) {
    const lines = await renew(page)
    if (lines)
      hasNothing.value = !lines.length
  }

  const gate: Gate = async page => !isOffered(page.bill) || askedFor(page.bill) === known || Boolean(await renew(page))

  return proxyRefs({
    rules: trade.lines,
    offered,
    isOpen,
    hasNothing,
    isOffered,
    know,
    gate,
    take,
    close,
    edit,
    closeNotice: () => hasNothing.value = false,
  })
}

export type RelatedGoods = ReturnType<typeof useRelatedGoods>
