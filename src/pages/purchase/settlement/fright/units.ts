import type { SelectorParams } from '@/composables/selector/params'

export const SPLIT_PAGE = '/pages/purchase/settlement/fright/stevedoring'

/** Storage keys between the page of the fees, the page of the split, and the selector of dealing units. */
export const FEE_KEYS = {
  freight: 'purchaseFreightSettle',
  unloadGoodsCost: 'purchaseCostSettle',
  /** The unit of one row of the split. */
  row: 'purchaseCostMultiSettle',
  /** The rows of the split, on their way to its page and back. */
  split: 'purchaseCostPendComegos',
  /** What there is to split. */
  pending: 'purchaseCostPendAmout',
}

export const UNIT_CHOICE: SelectorParams = {
  type: 'otherDealingsUnits',
  placeholder: '往来单位名称/往来单位编号',
  isPrompt: false,
  isShowAdd: false,
  defaultQueryParam: { status: false },
}
