import type { SourceFilter } from '../names'
import type { BuyingTrade } from '../trade'
import type { Bill } from '@/api/bill'
import type { PurchaseFilter, PurchasePage, PurchaseRow } from '@/api/purchase'
import type { PageQuery } from '@/common/utils/request'
import { cloneDeep } from 'es-toolkit'
import { proxyRefs, ref } from 'vue'
import { idsOf } from '@/common/utils/ids'
import { navigateTo } from '@/common/utils/navigation'
import { BUSINESS_DATE, CUSTOM } from '@/components/public/pub-picker-type/selection'
import { useListPage } from '@/composables/useListPage'
import { useWayOut } from '@/composables/useWayOut'
import { doubts } from '@/store/doubts'
import { STATES } from '../../../core/actions'
import { datesIn } from '../../../list/filter'
import { mayOverwrite } from '../../../start/overwriting'
import { useUndoneImport } from '../../../taking/useUndoneImport'

export function noSourceFilter(): SourceFilter {
  return { keywords: '', supplierList: [], warehouseList: [], operatorList: [] }
}

/** The documents that a new bill can be made from. */
interface Sources {
  load: (query: PageQuery<PurchaseFilter>) => Promise<PurchasePage>
  size: number
  /** The period that is shown at first. */
  range: number
  /** What the request calls the first day of a period of the user's own. */
  firstDay: 'beginTime' | 'startTime'
  isPurchaseReturn: boolean
  /** The name of a document's id in the address of the page that shows its goods. */
  idName: string
  /** Whether the new bill is already made from that document. Then it keeps its lines when the document is opened again. */
  isMadeFrom?: (bill: Bill, id: string) => boolean
}

/** No limit on the dates: the full filter begins with this. */
export const anyDay = () => datesIn(CUSTOM.value, [], BUSINESS_DATE.value)

function sourceQuestion({ keywords, pickerDate, supplierList, warehouseList, operatorList }: SourceFilter, sources: Sources): PurchaseFilter {
  const [first = '', endTime = ''] = pickerDate?.customDate ?? []
  return {
    keywords,
    dateType: Number(BUSINESS_DATE.value),
    dateRangeKind: pickerDate?.range ?? sources.range,
    beginTime: '',
    ...first && { [sources.firstDay]: first },
    endTime,
    userName: '',
    userType: 10,
    isChangePurchase: true,
    isPurchaseReturn: sources.isPurchaseReturn,
    state: [STATES.VALID.code],
    supplierIds: idsOf(supplierList),
    warehouseIds: idsOf(warehouseList),
    ...pickerDate && { handledIds: idsOf(operatorList) },
  }
}

/** The list of those documents. If the user goes back from it, the new bill is again as it was before. */
export function useSources({ names }: BuyingTrade, sources: Sources) {
  const before = useUndoneImport(names.keys.add)
  if (!before)
    return undefined

  const { leave } = useWayOut()
  const list = useListPage<PurchaseRow, SourceFilter>({
    filter: noSourceFilter,
    load: (filter, page) => sources.load({ data: sourceQuestion(filter, sources), page: { ...page, orders: [] } }),
    size: sources.size,
    filterPage: names.sources.filter,
    cleared: ({ pickerDate }) => ({ ...noSourceFilter(), pickerDate: pickerDate && anyDay() }),
  })

  /** The document that was opened last. */
  const openedId = ref('')

  async function open({ id }: PurchaseRow) {
    const bill = before?.draft.bill
    const isOther = bill && !sources.isMadeFrom?.(bill, id)
    if (isOther && !await mayOverwrite(bill))
      return
    leave(() => {
      openedId.value = id
      // Nothing of a document that was opened before may stay.
      if (isOther) {
        doubts.markGivenUp(bill.id)
        before.draft.replace(cloneDeep(before.original))
      }
      navigateTo(`${names.sources.goods}?${sources.idName}=${id}`)
    })
  }

  return proxyRefs({ ...list, type: (text: string) => list.typed.value = text, openedId, open })
}

export type SourcesPage = NonNullable<ReturnType<typeof useSources>>
