import type { Choosing } from '../../choosing/choice'
import type { Customer } from '@/api/customer'
import { saleChoice } from '../sale/choice'
import { SALE_KEYS } from '../sale/constants'
import { headerOf } from '../selling/customers'
import { repriceSold } from '../selling/reprice'
import { saleReturn } from './trade'

/** Goods that are no longer sold come back too. */
const EVERY_STATE = [1, -1, -2]

export const returnChoice: Choosing<Customer> = {
  search: saleChoice.search,
  fixed: () => ({ billCatId: saleReturn.cat.id, busiState: EVERY_STATE, isNotOfferControl: true }),
  filter: saleChoice.filter,
  settings: { ...saleChoice.settings, page: `${saleChoice.settings.page}?hidden=gift` },
  typedKey: SALE_KEYS.SALE_RETURN_TYPED,
  flavours: { ...saleChoice.flavours, page: '/pages/sale/return/multipleFlavors' },
  voice: { billCat: 'sale', place: 'foot', isUnsigned: true },
  allows: () => ({ negative: false, types: true, flavours: true }),

  async moveTo({ id: billId, billDetail }, customer, warehouse) {
    const destination = { billId, partyId: customer.id, warehouseId: warehouse.id }
    const hasOwnLines = billDetail.some(({ associatedFlag }) => !associatedFlag)
    return { ...headerOf(customer), billDetail: hasOwnLines ? await repriceSold(billDetail, destination, saleReturn) : billDetail }
  },
}
