import type { Ref } from 'vue'
import type { CountInProgress } from '../useCount'
import type { StockLine } from '@/api/stockModel'
import type { ScanBox } from '@/composables/useScans'
import { complete, getListByBarcode } from '@/api/stockTaking'
import { BARCODE_VOICE_SRC } from '@/common/config/constants'
import { askUser } from '@/common/utils/plugin'
import { useHandOver } from '@/composables/useHandOver'
import { useScans } from '@/composables/useScans'
import { playSound } from '@/platform/screen'
import { MATCHES, RAISE_QUESTION } from '../constants'
import { newLine, raised } from '../utils'

/** Each scan counts one of the unit that its barcode stands on. */
export function useCountScans({ bill, lines, put }: CountInProgress, box: Ref<ScanBox | undefined>) {
  async function find(barcode: string): Promise<StockLine[]> {
    const { records = [] } = await getListByBarcode(barcode) ?? {}
    const { warehouseId } = bill.value!
    const asked = records.map(({ id, unitType }) => ({ unitQuantity: 1, goodsId: id, unitType, warehouseId }))
    return (asked.length && await complete(asked)) || []
  }

  const countedAs = ({ goodsId }: StockLine) => lines.value.find(line => line.goodsId === goodsId)

  let turn = 0

  let answered: (meant?: StockLine) => void
  const toMatches = useHandOver(MATCHES, meant => answered(meant))

  /** The page answers when it closes, in whatever way. */
  async function askWhich(found: StockLine[], barcode: string): Promise<StockLine | undefined> {
    const answer = new Promise<StockLine | undefined>(resolve => answered = resolve)
    const given = { lines: found, countedIds: found.filter(countedAs).map(({ goodsId }) => goodsId) }
    // The same address twice in a row would pass for a double tap, and open nothing.
    if (!await toMatches(given, `barcode=${encodeURIComponent(barcode)}&turn=${++turn}`))
      throw new Error('The matches were not shown.')
    return answer
  }

  /** The next scans and the save wait for the answer, so there always is one. */
  function askToRaise(): Promise<boolean> {
    return new Promise(resolve => askUser({ ...RAISE_QUESTION, dismissed: () => resolve(false) }).then(resolve))
  }

  async function meant(found: StockLine[], barcode: string): Promise<StockLine | undefined> {
    if (found.length > 1)
      return askWhich(found, barcode)
    return !countedAs(found[0]) || await askToRaise() ? found[0] : undefined
  }

  async function take(found: StockLine[], barcode: string) {
    if (!found.length)
      return playSound(BARCODE_VOICE_SRC)
    const scanned = await meant(found, barcode)
    if (!scanned)
      return
    const line = countedAs(scanned)
    put([line ? raised(line, scanned) : newLine(scanned)])
  }

  return useScans(box, { find, take, asksOn: MATCHES.page })
}
