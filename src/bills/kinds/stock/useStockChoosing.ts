import type { Entry } from '../../choosing/entry'
import type { PricedUnit } from '../../lines/price'
import type { StockRules } from './lines'
import type { StockGoodsPage } from './useStockGoods'
import type { StockLine } from '@/api/stockModel'
import type { HandOver } from '@/composables/useHandOver'
import { onUnload } from '@dcloudio/uni-app'
import { computed, proxyRefs } from 'vue'
import { useHandOver } from '@/composables/useHandOver'
import { useLeavePage } from '@/composables/useLeavePage'
import { useMask } from '@/composables/useMask'
import { useWayOut } from '@/composables/useWayOut'
import { useEntries } from '../../choosing/useEntries'
import { edited, goodsIdsOf, unitsOf } from './lines'

interface StockChoosing {
  rules: () => StockRules
  lines: () => StockLine[]
  put: (lines: StockLine[]) => void
  editor: HandOver<StockLine, StockLine[]>
  /** For the editor's address. */
  editorQuery: () => string
  /** Whether a field holds a quantity; any but 0, when this is left out. */
  isEntered?: (entry: Entry) => boolean
}

const ONE_FIELD = { multiUnit: false, gift: false }

/** The quantities that are typed on the goods of a stock bill. They become lines when the keyboard's key confirms them. */
export function useStockChoosing(offer: StockGoodsPage, choosing: StockChoosing) {
  const { rules, lines, put, isEntered } = choosing
  const { leave } = useWayOut()
  const closePage = useLeavePage()
  const { succeeds } = useMask()
  let isFinished = false

  function lineOf({ id, goods, unitQuantity, quantity }: Entry, unit: PricedUnit): StockLine {
    return edited({ ...goods, id, remarks: '', unitQuantity: '' }, (line) => {
      if (unit.unitType !== line.unitType)
        rules().changeUnit(line, unit)
      Object.assign(line, { unitQuantity, quantity })
      rules().recount(line)
    })
  }

  const entries = useEntries({ layout: () => ONE_FIELD, unitsFor: unitsOf, lineOf, isEntered, put: fresh => put(fresh as StockLine[]) })
  onUnload(entries.stop)

  const chosenGoods = computed(() => goodsIdsOf([...lines(), ...entries.leaving.map(({ goods }) => goods)]))
  const toEditor = useHandOver(choosing.editor, put)

  function confirm() {
    // Without ids the lines stay on their way until the next time.
    entries.confirm().catch(failure => console.warn('line ids', failure))
    offer.goods.forgetKeywords()
  }

  /** What is typed and not confirmed stays behind. */
  async function finish() {
    if (!chosenGoods.value.size)
      return
    if (entries.leaving.length && !await succeeds(() => entries.settle()))
      return
    isFinished = true
    leave(closePage)
  }

  return proxyRefs({
    ...offer,
    entries,
    chosenGoods,
    confirm,
    finish,
    isFinished: () => isFinished,
    openEditor: (goods: StockLine) => toEditor(goods, choosing.editorQuery()),
  })
}

export type StockChoosingPage = ReturnType<typeof useStockChoosing>
