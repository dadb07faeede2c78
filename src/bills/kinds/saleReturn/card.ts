import type { CardSpec } from '../../trade/card'
import { soldCard } from '../selling/card'
import { PAYMENT_TYPE } from '../selling/constants'
import { returnAmounts } from './sums'

export const saleReturnCard: CardSpec = {
  isShown: soldCard.isShown,
  rest: { label: '抵应收金额', due: bill => returnAmounts(bill).due },
  restCode: PAYMENT_TYPE.DEBT,
  names: {
    [PAYMENT_TYPE.FUND_ACCOUNT]: ['资', ({ fundAccountName }) => fundAccountName],
    [PAYMENT_TYPE.ADVANCE_PAYMENT]: ['预', '转预收款'],
  },
  otherTag: '抵',
  groups: [],
  button: soldCard.button,
}
