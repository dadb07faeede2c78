import type { Balance, Offset, SettlementSpec } from '@/bills/settlement/types'
import { COMEGO_TYPES, PAYMENT_TYPE } from '@/bills/kinds/buying/constants'
import { FUND_ROWS, PAYABLE } from '@/bills/kinds/buying/settlement'
import { purchase } from '@/bills/kinds/purchase/trade'
import { quietly } from '@/common/utils/request'

const prepayment: Balance = {
  load: ({ billId, comegoId }) => quietly(() => purchase.api.getReceiptBalance(
    { billId, comegoId, comegoType: COMEGO_TYPES.SUPPLIER, isQueryReceiptsBalance: false, isQueryPrepaidBalance: true },
  )),
  usable: 'prepaidBalance',
  compare: 'signed',
  short: '预付款可用余额不足',
}

const rebates: Offset = { code: PAYMENT_TYPE.DEDUCTION_SUPPLIER, title: '抵供应商返利单', kind: 5, party: COMEGO_TYPES.SUPPLIER, cat: purchase.cat.id }

/** The tile and the section are on the same page. Each gets the unit that is chosen for it under a storage key of its own. */
function otherReceivables(storageKey: string): Offset {
  return {
    code: PAYMENT_TYPE.DEDUCTION_OTHER,
    title: '抵其他应收',
    kind: 1,
    party: COMEGO_TYPES.COMEGO,
    cat: purchase.cat.id,
    unit: {
      storageKey,
      placeholder: '请选择往来单位',
      prompt: '选择的其他往来单位不是当前供应商引入的其他往来单位，是否确认?',
      unused: '本次冲抵金额为空, 请确认',
    },
  }
}

export const purchaseSettlement: SettlementSpec = {
  ...PAYABLE,
  tiles: [
    { text: '出现金账户', icon: 'cash', code: PAYMENT_TYPE.FUND_ACCOUNT, opens: 'account', kind: 0 },
    { text: '出银行账户', icon: 'bank', code: PAYMENT_TYPE.FUND_ACCOUNT, opens: 'account', kind: 1 },
    { text: '使用预付款', icon: 'advance', code: PAYMENT_TYPE.PREPAYMENT, opens: 'amount' },
    { text: rebates.title, icon: 'market', code: rebates.code, opens: 'offset', offset: rebates },
    { text: '抵其他应收', icon: 'hang', code: PAYMENT_TYPE.DEDUCTION_OTHER, opens: 'offset', offset: otherReceivables('deductionOtherSingle') },
  ],
  sections: [
    FUND_ROWS,
    { is: 'advance', code: PAYMENT_TYPE.PREPAYMENT, title: '使用预付款', balance: prepayment, minus: true },
    { is: 'offset', offset: rebates },
    { is: 'offset', offset: otherReceivables('deductionOther') },
  ],
}
