import type { SellingNames, SellingTrade } from '../selling/trade'
import { billApi } from '@/api/bill'
import { CATS } from '@/common/config/bills'
import { sale } from '../sale/trade'
import { saleBody } from '../selling/body'
import { SALE_KEYS } from '../selling/constants'
import { customers } from '../selling/customers'
import { RETURNED, saleReason, soldLines, soldMarks } from '../selling/soldLines'
import { returnAmounts } from './sums'

/** A return uses the storage keys and events of a sale, except for the new bill: so a sale and a return can be in progress side by side. */
const names: SellingNames = {
  ...sale.names,
  keys: { ...sale.names.keys, add: SALE_KEYS.SALE_RETURN_ADD },
  pages: {
    goodsList: '/pages/sale/return/addGoodsList',
    add: '/pages/sale/return/add',
    edit: '/pages/sale/return/edit',
    detail: '/pages/sale/return/detail/detail',
    lineView: '/pages/sale/return/detail/goodsDetail',
  },
  goods: { ...sale.names.goods, page: '/pages/sale/return/goodsSelect' },
  line: { ...sale.names.line, page: '/pages/sale/return/goodsDetail' },
  settlement: { ...sale.names.settlement, page: '/pages/sale/return/settlement/settlement' },
  typedKey: SALE_KEYS.SALE_RETURN_TYPED,
  flavours: { ...sale.names.flavours, page: '/pages/sale/return/multipleFlavors' },
  goodsSettings: { ...sale.names.goodsSettings, page: `${sale.names.goodsSettings.page}?hidden=gift` },
}

export const saleReturn: SellingTrade = {
  cat: CATS.SALE_RETURN,
  names,
  api: billApi(CATS.SALE_RETURN, { acts: CATS.SALE, stock: CATS.SALE }),
  party: customers,
  lines: {
    ...soldLines,
    // A quotation is an offer to sell: it says nothing about taking goods back.
    quotation: false,
    comesIn: () => true,
    reason: { ...saleReason, isNeeded: () => true },
    types: { ...soldLines.types, gift: undefined },
    forEditor: (_, tapped) => tapped,
    look: { ...soldLines.look, count: RETURNED, marks: line => soldMarks(line, '调入') },
  },
  amounts: returnAmounts,
  body: bill => saleBody(bill, returnAmounts(bill).due),
}
