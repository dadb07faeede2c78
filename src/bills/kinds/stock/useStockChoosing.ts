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

  /** The server has issued no ids for the confirmed lines: they wait until something is confirmed again, or the page is left. */
  function logMissingIds(failure: unknown) {
    console.warn('line ids', failure)
  }

  onLoad(({ edit }) => {
    if (!open(edit === 'true'))
      return
    // What was typed earlier only comes back for the same warehouse and type of transfer: otherwise the goods have other prices.
    entries.keep(typedKey(draft.value!), [...Object.values(offer.place()), choosing.editorQuery()].join(' '))
    entries.arrange().catch(logMissingIds)
    offer.goods.narrow()
  })

  function confirm() {
    entries.confirm().catch(logMissingIds)
    offer.goods.forgetKeywords()
  }

  /** Whether all confirmed lines are on the bill. Those that still wait for their ids look chosen, but a save would lose them. */
  const isOnBill = async () => !entries.leaving.length || succeeds(() => entries.putOnBill())
  const back = backFrom(() => entries.leaving.length > 0 && isOnBill().then(isThere => !isThere))

  /** Asks about typed quantities that aren't confirmed: the user may think that they are on the bill. Unwanted ones go, or the next confirmation would add them. */
  async function finish() {
    if (!chosenGoods.value.size)
      return
    if (entries.isAnyEntered && await askUser({ title: '提示', content: '还有已录入的数量未确认，是否加入单据？', confirmText: '加入', cancelText: '不加入', maskClick: false }))
      confirm()
    if (!await isOnBill())
      return
    leave(() => {
      // The bill must be written before the typed quantities are dropped.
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
