import type { CountInProgress } from '../useCount'
import type { StockLine } from '@/api/stockModel'
import { computed, toRaw } from 'vue'
import { complete, getListByBarcode } from '@/api/stockTaking'
import { BARCODE_VOICE_SRC } from '@/common/config/constants'
import { quietly } from '@/common/utils/request'
import { useHandOver } from '@/composables/useHandOver'
import { useScans } from '@/composables/useScans'
import { playSound } from '@/platform/screen'
import { MATCHES } from '../constants'
import { newLine, raised } from '../utils'

/** Each scan counts one of the unit that its barcode stands on. `asksToRaise` asks the user whether to add one to goods that are counted already. */
export function useCountScans({ bill, linesAndEntered, put, change }: CountInProgress, asksToRaise: () => Promise<boolean>) {
  async function find(barcode: string): Promise<StockLine[]> {
    const inUse = await getListByBarcode(barcode)
    // Goods that are out of use may still be in stock.
    const { records = [] } = (inUse?.records?.length ? inUse : await quietly(() => getListByBarcode(barcode, true))) ?? {}
    const { warehouseId } = bill.value!
    const asked = records.map(({ id, unitType }) => ({ unitQuantity: 1, goodsId: id, unitType, warehouseId }))
    return (asked.length && await quietly(() => complete(asked))) || []
  }

  const countedAs = ({ goodsId }: StockLine) => linesAndEntered.value.find(line => line.goodsId === goodsId)

  let turn = 0

  let answered: (meant?: StockLine | null) => void
  const toMatches = useHandOver(MATCHES, meant => answered(meant))

  /** Opens the page that lists the matches. It answers whenever it closes, also if the user has chosen nothing. */
  async function askWhich(found: StockLine[], barcode: string): Promise<StockLine | null | undefined> {
    const answer = new Promise<StockLine | null | undefined>(resolve => answered = resolve)
    const given = { lines: found, countedIds: found.filter(countedAs).map(({ goodsId }) => goodsId) }
    // The same address twice in a row would pass for a double tap, and open nothing.
    const isOpened = await toMatches(given, `barcode=${encodeURIComponent(barcode)}&turn=${++turn}`)
    return isOpened ? answer : undefined
  }

  async function take(found: StockLine[], barcode: string): Promise<string | undefined> {
    if (!found.length) {
      playSound(BARCODE_VOICE_SRC)
      return '没有该条码的商品'
    }
    const scanned = found.length > 1 ? await askWhich(found, barcode) : found[0]
    if (scanned === undefined)
      return '未选择商品，点此选择'
    const line = scanned && countedAs(scanned)
    if (!scanned || (line && found.length === 1 && !await asksToRaise()))
      return undefined
    put([line ? raised(line, scanned) : newLine(scanned)])
  }

  return useScans({
    codes: computed({
      get: () => toRaw(bill.value?.codes) ?? [],
      set: codes => change({ codes }),
    }),
    find,
    take,
  })
}

export type CountScans = ReturnType<typeof useCountScans>
