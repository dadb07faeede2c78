import type { Ref } from 'vue'
import type { CountInProgress } from '../useCount'
import type { StockLine } from '@/api/stockModel'
import type { ScanBox } from '@/composables/useScans'
import { complete, getListByBarcode } from '@/api/stockTaking'
import { BARCODE_VOICE_SRC } from '@/common/config/constants'
import { navigateTo } from '@/common/utils/navigation'
import { askUser } from '@/common/utils/plugin'
import { storage } from '@/common/utils/storage'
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

  /** The page answers when it closes, in whatever way. */
  function askWhich(found: StockLine[], barcode: string): Promise<StockLine | undefined> {
    storage.set(MATCHES.key, { lines: found, countedIds: found.filter(countedAs).map(({ goodsId }) => goodsId) })
    return new Promise((resolve, reject) => {
      uni.$off(MATCHES.event)
      uni.$once(MATCHES.event, resolve)
      // The same address twice in a row would pass for a double tap, and open nothing.
      navigateTo(`${MATCHES.page}?barcode=${encodeURIComponent(barcode)}&turn=${++turn}`, { fail: reject })
    })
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
