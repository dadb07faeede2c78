import type { Entry } from '../../choosing/entry'
import type { PricedUnit } from '../../lines/price'
import type { useInProgress } from './inProgress'
import type { StockRules } from './lines'
import type { StockGoodsPage } from './useStockGoods'
import type { StockBill, StockLine } from '@/api/stockModel'
import type { HandOver } from '@/composables/useHandOver'
import { onUnload } from '@dcloudio/uni-app'
import { computed, proxyRefs } from 'vue'
import { askUser } from '@/common/utils/plugin'
import { useHandOver } from '@/composables/useHandOver'
import { useLeavePage } from '@/composables/useLeavePage'
import { useMask } from '@/composables/useMask'
import { useWayOut } from '@/composables/useWayOut'
import { onLoad } from '@/platform/page-load'
import { useEntries } from '../../choosing/useEntries'
import { forgetTyped, typedKey } from './inProgress'
import { edited, goodsIdsOf, unitsOf } from './lines'

interface StockChoosing<B extends StockBill> {
  /** The bill in progress, which the page opens. */
  working: Pick<ReturnType<typeof useInProgress<B>>, 'open' | 'draft' | 'lines' | 'put'>
  rules: () => StockRules
  editor: HandOver<StockLine, StockLine[]>
  /** For the editor's address. */
  editorQuery: () => string
  /** Whether a field holds a quantity; any but 0, when this is left out. */
  isEntered?: (entry: Entry) => boolean
}

const ONE_FIELD = { multiUnit: false, gift: false }

/** The quantities that are typed on the goods of a stock bill. They become lines when the keyboard's key confirms them. */
export function useStockChoosing<B extends StockBill>(offer: StockGoodsPage, choosing: StockChoosing<B>) {
  const { working: { open, draft, lines, put }, rules, isEntered } = choosing
  const { leave, backFrom } = useWayOut()
  const closePage = useLeavePage()
  const { succeeds } = useMask()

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

  const chosenGoods = computed(() => goodsIdsOf([...lines.value, ...entries.leaving.map(({ goods }) => goods)]))
  const toEditor = useHandOver(choosing.editor, put)

  /** Without ids the lines stay on their way until the next time. */
  function waitForIds(failure: unknown) {
    console.warn('line ids', failure)
  }

  onLoad(({ edit }) => {
    if (!open(edit === 'true'))
      return
    // Elsewhere, or for a transfer of another type, the goods have other prices.
    entries.keep(typedKey(draft.value!), [...Object.values(offer.place()), choosing.editorQuery()].join(' '))
    entries.arrange().catch(waitForIds)
    offer.goods.narrow()
  })

  function confirm() {
    entries.confirm().catch(waitForIds)
    offer.goods.forgetKeywords()
  }

  /** What was confirmed looks chosen. Without ids it isn't on the bill, and would be gone once that is saved. */
  const isOnBill = async () => !entries.leaving.length || succeeds(() => entries.settle())
  const back = backFrom(() => entries.leaving.length > 0 && isOnBill().then(isThere => !isThere))

  /** What is typed and not confirmed is easily taken for chosen. Whoever doesn't want it would get it all the same, with the next goods that he confirms: so it goes. */
  async function finish() {
    if (!chosenGoods.value.size)
      return
    if (entries.isAnyEntered && await askUser({ title: '提示', content: '还有已录入的数量未确认，是否加入单据？', confirmText: '加入', cancelText: '不加入', maskClick: false }))
      confirm()
    if (!await isOnBill())
      return
    leave(() => {
      // Written before what was typed for it goes.
      draft.value!.flush()
      forgetTyped(draft.value!)
      closePage()
    })
  }

  return proxyRefs({
    ...offer,
    back,
    entries,
    chosenGoods,
    confirm,
    finish,
    openEditor: (goods: StockLine) => toEditor(goods, choosing.editorQuery()),
  })
}

export type StockChoosingPage = ReturnType<typeof useStockChoosing>
