import type { CustomerFilter } from '@/api/customer'
import type { Order } from '@/common/utils/request'
import type { AmountRange } from '@/components/public/pub-amount-input/amount-range'
import type { Option } from '@/composables/records/fields'
import type { Choosable } from '@/composables/selector/params'
import type { HandOver } from '@/composables/useHandOver'

/** Choices that the request takes as their ids, under the same name. */
const CHOICES = [
  'customerAreaIds',
  'customerType',
  'customerLevel',
  'salesmanId',
  'applySupplyPrice',
  'deliveryMethod',
  'expectedDeliveryDateType',
  'visitRouteIds',
  'deliveryRouteIds',
  'isManageInvoices',
  'settlementMethod',
  'priceOrderKind',
  'customerLabels',
] as const

type Conditions = Record<typeof CHOICES[number], Choosable[]> & {
  status: Option[]
  sortValue: Order[]
  amountRange: AmountRange
}

export interface ListFilter extends Conditions {
  keywords: string
}

const IN_USE = { id: 1, name: '启用' }

export const STATES: Option[] = [{ id: 0, name: '停用' }, IN_USE]

export const LABELS: Option[] = [
  { id: 1, name: '供：既是客户也是供应商' },
  { id: 2, name: '报：报价单客户' },
  { id: 3, name: '门：连锁客户旗下门店' },
]

export const FILTER_PAGE: HandOver<ListFilter, Conditions> = { page: '/pages/customer/screen/screen', key: 'customerScreen', event: 'screenGetData' }

export function firstConditions(): Conditions {
  const choices = Object.fromEntries(CHOICES.map(name => [name, [] as Choosable[]])) as Record<typeof CHOICES[number], Choosable[]>
  return { ...choices, status: [IN_USE], sortValue: [], amountRange: { lowValue: '', highValue: '' } }
}

export function customerQuestion(filter: ListFilter): CustomerFilter {
  const { keywords, status, amountRange: { lowValue, highValue } } = filter
  const chosen = CHOICES.filter(name => filter[name].length).map(name => [name, filter[name].map(({ id }) => id)])
  return {
    keywords,
    ...Object.fromEntries(chosen),
    ...lowValue !== '' && { arrearsAmountBegin: lowValue },
    ...highValue !== '' && { arrearsAmountEnd: highValue },
    status: status.length === 1 ? status[0].id !== IN_USE.id : null,
  }
}
