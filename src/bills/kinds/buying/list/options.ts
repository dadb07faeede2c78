import type { BillFilter, BillState, FilterPage } from '../../../list/filter'
import type { SelectorOption } from '@/components/public/pub-selector/choice'
import { mapValues } from 'es-toolkit'
import { storage } from '@/common/utils/storage'
import { STATES } from '../../../core/actions'
import { stateOption } from '../../../list/states'

export const dateTypes = [
  { value: '10', label: '业务日期' },
  { value: '15', label: '创建日期' },
  { value: '20', label: '生效日期' },
  { value: '30', label: '作废日期' },
  { value: '40', label: '修改日期' },
  { value: '35', label: '红冲日期' },
  { value: '50', label: '收货日期' },
]

const { SAVED, VALID, WRITEOFF, WOBILL, INVALID } = STATES

export const billStatus: BillState[] = [SAVED, VALID, WRITEOFF, WOBILL, INVALID]
  .map(state => ({ ...stateOption(state), isDefault: state === SAVED || state === VALID }))

export const filterPage: FilterPage = {
  page: '/pages/purchase/list/filter',
  key: '_purchase_list_filter_',
  event: 'purchaseFilterBack',
  cleared: 'searchClear',
}

const LAST_QUERY = 'CachePurchaseListQuery'

/** The choices that the full filter remembers from one use to the next: the name of each in the request, and in the storage. */
const REMEMBERED = {
  supplierIds: 'supplierList',
  goodsIds: 'goodList',
  handledIds: 'operator',
  deptIdList: 'areaValue',
  warehouseIds: 'warehouseList',
  billSettleMode: 'billSettleMode',
  billSource: 'billSource',
} as const

type Remembered = keyof typeof REMEMBERED

type LastQuery = Partial<Record<typeof REMEMBERED[Remembered], SelectorOption[]>> & { amountValue?: BillFilter['amount'] }

export function remember({ chosen, amount }: BillFilter): void {
  const choices = Object.entries(REMEMBERED).map(([field, name]) => [name, chosen[field as Remembered] ?? []])
  storage.set(LAST_QUERY, { ...Object.fromEntries(choices), amountValue: amount })
}

/** The list's filter, with the remembered amount, and with the remembered choice wherever it has none of its own. */
export function withRemembered(filter: BillFilter): BillFilter {
  const last = storage.get<LastQuery>(LAST_QUERY) ?? {}
  return { ...filter, amount: last.amountValue ?? filter.amount, chosen: { ...mapValues(REMEMBERED, name => last[name]), ...filter.chosen } }
}
