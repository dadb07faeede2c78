import type { PartyRecord, Trade, TradePage } from './types'
import type { Bill, Line } from '@/api/bill'
import type { useWayOut } from '@/composables/useWayOut'
import { toRaw } from 'vue'
import { goBack } from '@/common/utils/navigation'
import { storage } from '@/common/utils/storage'
import { useHandOver } from '@/composables/useHandOver'
import { figure } from '../lines/figure'
import { withEdited } from '../lines/links'
import { COMPLETE_REASONS } from '../lines/reasons'
import { refreshStockQuietly } from './stock'
import { inWarehouse } from './warehouse'

interface Options {
  bill: () => Bill
  way: Pick<ReturnType<typeof useWayOut>, 'leave'>
  /** The bill isn't the new one in progress, which the line editor finds by itself: it has to be handed over. */
  isEdit?: boolean
  /** Told when the lines have changed. */
  changed?: () => void
}

/** What the pages that change the lines of a trade bill have in common. */
export function useTradePage<P extends PartyRecord>(trade: Trade<P>, { bill, way, isEdit, changed }: Options): TradePage<P> {
  const total = () => trade.amounts(bill()).total

  function setLines(lines: Line[]) {
    const odd = isEdit ? 0 : figure(bill().eraseOddAmount)
    // Its sign tells who pays: that of the total, or of the odd amount if the goods that go out and come back are worth the same.
    const side = odd && (total() || odd)
    bill().billDetail = lines
    // What was let off a payment would make a refund larger: the odd amount goes when the sign turns. On a saved bill, `useEdit` does that.
    if (side && side * total() < 0)
      bill().eraseOddAmount = 0
    changed?.()
  }

  const { fromEditor = withEdited } = trade.lines
  let opened: Line
  const toEditor = useHandOver(trade.names.line, edited => setLines(fromEditor(bill().billDetail, opened, edited)))

  function openLine(line: Line) {
    way.leave(() => {
      opened = trade.lines.forEditor(bill().billDetail, line)
      if (isEdit)
        storage.set(trade.names.keys.data, toRaw(bill()))
      toEditor(opened, isEdit ? 'isEdit=true' : undefined)
    })
  }

  const toGoods = useHandOver(trade.names.goods, (lines) => {
    const { billDetail, warehouseId } = bill()
    setLines([...billDetail, ...lines.map(line => inWarehouse(line, warehouseId, trade.lines))])
    // Goods that were chosen before the bill's warehouse changed still have the stock and costs of the old one.
    if (lines.some(line => line.warehouseId !== warehouseId))
      refreshStockQuietly(bill().billDetail.slice(billDetail.length), trade)
  })

  const toReasons = useHandOver(COMPLETE_REASONS, (answered) => {
    for (const { id, returnReason, remarks } of answered)
      Object.assign(bill().billDetail.find(line => line.id === id) ?? {}, { returnReason, remarks })
    changed?.()
  })

  return {
    trade,
    get bill() {
      return bill()
    },
    setLines,
    openLine,
    addGoods: () => way.leave(() => toGoods(toRaw(bill()), 'isEdit=true')),
    askReasons: lines => way.leave(() => toReasons(lines, `code=${trade.lines.reason?.dictCode}`)),
    back: () => way.leave(goBack),
  }
}
