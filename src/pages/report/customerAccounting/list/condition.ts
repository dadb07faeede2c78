import type { TreeChoice } from '@/components/business/biz-tree-select/tree'
import type { AmountRange } from '@/components/public/pub-amount-input/amount-range'
import type { SelectorOption } from '@/components/public/pub-selector/choice'
import { idsOf } from '../../choices'

export interface CustomerAccountingFilter {
  customerAreaIds: TreeChoice[]
  customerTypes: SelectorOption[]
  customerLevels: SelectorOption[]
  salesmanIds: SelectorOption[]
  priceTypeIds: SelectorOption[]
  offsetReceivableBalance: AmountRange
  isNotViewBalanceZero: boolean
  settlementMethods: SelectorOption[]
  priceOrderKinds: SelectorOption[]
  tags: SelectorOption[]
  status: SelectorOption[]
}

export function noFilter(): CustomerAccountingFilter {
  return {
    customerAreaIds: [],
    customerTypes: [],
    customerLevels: [],
    salesmanIds: [],
    priceTypeIds: [],
    offsetReceivableBalance: { lowValue: '', highValue: '' },
    isNotViewBalanceZero: true,
    settlementMethods: [],
    priceOrderKinds: [],
    tags: [],
    status: [],
  }
}

export function balanceCondition(keywords: string, chosen?: CustomerAccountingFilter) {
  const { offsetReceivableBalance, isNotViewBalanceZero, tags, status, ...lists } = chosen ?? noFilter()
  return {
    keywords,
    ...Object.fromEntries(Object.entries(lists).map(([field, list]) => [field, idsOf(list)])),
    ...chosen && { offsetReceivableBalanceBegin: offsetReceivableBalance.lowValue, offsetReceivableBalanceEnd: offsetReceivableBalance.highValue },
    isNotViewBalanceZero,
    ...Object.fromEntries(tags.map(({ id }) => [id, true])),
    ...status.length === 1 && { status: status[0].id === 1 },
  }
}
