import type { LineRules } from '../../lines/rules'
import type { SentFields } from '../../lines/saveBody'
import type { BuyingTrade } from '../buying/trade'
import { CATS } from '@/common/config/bills'
import { getBillSaveModel } from '../../lines/saveBody'
import { boughtAmounts } from '../buying/amounts'
import { HEADER_FIELDS, LINE_FIELDS, readyToSend, withoutRest } from '../buying/body'
import { boughtLines, purchaseReason, RETURNED } from '../buying/boughtLines'
import { namesIn } from '../buying/names'
import { suppliers } from '../buying/suppliers'
import { buyingApi } from '../buying/trade'
import { PURCHASE_RETURN_EVENTS, PURCHASE_RETURN_KEYS } from './constants'

/** The goods of all lines leave the warehouse, and each line needs a reason. */
const returnedLines: LineRules = {
  ...boughtLines,
  comesIn: () => false,
  reason: { ...purchaseReason, isNeeded: () => true },
  look: { ...boughtLines.look, count: RETURNED },
}

const SENT: SentFields = { headerFields: HEADER_FIELDS, lineFields: [...LINE_FIELDS, 'eraseOddAmount'] }

export const purchaseReturn: BuyingTrade = {
  cat: CATS.PURCHASE_RETURN,
  names: namesIn('/pages/purchaseReturn', PURCHASE_RETURN_KEYS, PURCHASE_RETURN_EVENTS),
  api: buyingApi(CATS.PURCHASE_RETURN),
  party: suppliers,
  lines: returnedLines,
  amounts: bill => boughtAmounts(bill),
  body: bill => getBillSaveModel(readyToSend(bill, boughtAmounts(bill).due), SENT),
  loaded: withoutRest,
}
