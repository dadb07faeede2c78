import type { SentFields } from '../../lines/saveBody'
import type { BuyingTrade } from '../buying/trade'
import type { Bill } from '@/api/bill'
import { CATS } from '@/common/config/bills'
import { getBusiSetup } from '@/common/utils/auth'
import { isNew } from '../../core/versions'
import { getBillSaveModel } from '../../lines/saveBody'
import { boughtAmounts } from '../buying/amounts'
import { FREIGHT_FIELDS, HEADER_FIELDS, LINE_FIELDS, readyToSend, withoutRest } from '../buying/body'
import { boughtLines } from '../buying/boughtLines'
import { namesIn } from '../buying/names'
import { suppliers } from '../buying/suppliers'
import { buyingApi } from '../buying/trade'
import { PURCHASE_EVENTS, PURCHASE_KEYS } from './constants'

const SENT: SentFields = {
  headerFields: [...HEADER_FIELDS, ...FREIGHT_FIELDS, 'receiverBy'],
  lineFields: [...LINE_FIELDS, ...FREIGHT_FIELDS],
}

/** All fields of a purchase; `due` is what it comes to. At its first save it takes over how the tenant treats freight. */
export function wholePurchase(bill: Bill, due: number): Bill {
  const { isShowFreightAlightingFeeShare, isOpenFreightAlightingFeeShare } = getBusiSetup() ?? {}
  // A copy has no state yet. It shows the freight fees if the original did, and goes on doing so once it is saved.
  const isShown = bill.billState === undefined && bill.isShowFreightAlightingFeeShare
  return {
    ...readyToSend(bill, due),
    ...isNew(bill) && { isShowFreightAlightingFeeShare: isShown || isShowFreightAlightingFeeShare, isOpenFreightAlightingFeeShare },
  }
}

export const purchase: BuyingTrade = {
  cat: CATS.PURCHASE,
  names: namesIn('/pages/purchase', PURCHASE_KEYS, PURCHASE_EVENTS),
  api: buyingApi(CATS.PURCHASE),
  party: suppliers,
  lines: boughtLines,
  amounts: bill => boughtAmounts(bill),
  body: bill => getBillSaveModel(wholePurchase(bill, boughtAmounts(bill).due), SENT),
  loaded: withoutRest,
}
