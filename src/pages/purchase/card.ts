import type { CardSpec } from '@/bills/trade/card'
import { PAYMENT_TYPE } from '@/bills/kinds/buying/constants'
import { buyingOriginOf } from '@/bills/kinds/buying/origin'
import { isSettledByNow, payableCard } from '@/bills/kinds/buying/saved/card'
import { getBusiSetup } from '@/common/utils/auth'

const usual = payableCard('挂账金额')

export const purchaseCard: CardSpec = {
  ...usual,

  isShown(bill, { page, isAdd }) {
    const { isVisit, isSpecialFixedOrder } = buyingOriginOf(bill)
    if (isAdd && isVisit)
      return false
    return page === 'edit' ? Boolean(getBusiSetup()?.allowSettlePurchase) : isSettledByNow(bill) && !isSpecialFixedOrder
  },

  names: {
    ...usual.names,
    [PAYMENT_TYPE.PREPAYMENT]: ['预', '使用预付款'],
    [PAYMENT_TYPE.DEDUCTION_SUPPLIER]: ['抵', '抵供应商返利单'],
    [PAYMENT_TYPE.DEDUCTION_OTHER]: ['抵', '抵其他应收'],
  },

  // The bills that were offset have no list of their own: each payment line names its bill.
  groups: [PAYMENT_TYPE.DEDUCTION_SUPPLIER, PAYMENT_TYPE.DEDUCTION_OTHER].map(code => ({ code, bills: () => undefined })),
}
