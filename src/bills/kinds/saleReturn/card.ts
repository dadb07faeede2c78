import type { CardSpec } from '../../trade/card'
import { calc } from '@/common/utils/calc'
import { figure } from '../../lines/calculation'
import { sumOf } from '../../lines/sum'
import { saleCard } from '../sale/card'
import { PAYMENT_TYPE } from '../sale/constants'

export const saleReturnCard: CardSpec = {
  rest: {
    label: '抵应收金额',
    // What the return costs the customer is taken off.
    due: ({ billDetail, billAssist = [], eraseOddAmount }) => calc(sumOf(billDetail.map(({ saleAmount }) => saleAmount)))
      .minus(sumOf(billAssist.map(({ costAmount }) => costAmount)))
      .minus(figure(eraseOddAmount))
      .to2(),
  },
  restCode: PAYMENT_TYPE.DEBT,
  names: {
    [PAYMENT_TYPE.FUND_ACCOUNT]: ['资', ({ fundAccountName }) => fundAccountName],
    [PAYMENT_TYPE.ADVANCE_PAYMENT]: ['预', '转预收款'],
  },
  otherTag: '抵',
  groups: [],
  button: saleCard.button,
}
