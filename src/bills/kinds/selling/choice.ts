import type { Choosing, Voice } from '../../choosing/choice'
import type { FlavourChoice } from '../../flavours/useFlavours'
import type { SellingTrade } from './trade'
import type { Customer } from '@/api/customer'
import { getGoodsList } from '@/api/bill'
import { ENTERED, NO_SOURCE } from '../../core/sources'
import { headerOf } from './customers'
import { repriceSold } from './reprice'

interface Ways extends Pick<Choosing, 'fixed' | 'presets' | 'brands'> {
  allows?: Choosing['allows']
  voice?: Omit<Voice, 'billCat' | 'place'>
  /** The lines of the bill as another customer gets them. */
  reprice?: typeof repriceSold
}

const EVERYTHING = { negative: true, types: true, flavours: true }

/** How goods are chosen for a customer. */
export function choiceOf(trade: SellingTrade, { allows = () => EVERYTHING, voice, reprice = repriceSold, ...ways }: Ways = {}): Choosing<Customer> {
  const { goodsFilter, goodsSettings, typedKey, flavours } = trade.names
  return {
    ...ways,
    search: getGoodsList,
    filter: goodsFilter,
    settings: goodsSettings,
    typedKey,
    flavours,
    allows,
    voice: { ...voice, billCat: 'sale', place: 'foot' },

    async moveTo({ id: billId, billDetail, dataSourceType }, customer, warehouse) {
      // Imported goods were meant for the former customer. They are still here if the bill had been sent when the user backed out of the import.
      if (dataSourceType && !Object.values<number>(ENTERED).includes(Number(dataSourceType)))
        return { ...headerOf(customer), ...NO_SOURCE, signBillNo: undefined, billDetail: [], billAssist: [], eraseOddAmount: 0 }
      const destination = { billId, partyId: customer.id, party: customer, warehouseId: warehouse.id }
      // A customer who may only buy goods that he was quoted gets none of those that were chosen for another one.
      const losesGoods = trade.lines.quotation && customer.isOnlyOfferGoods
      return { ...headerOf(customer), ...losesGoods ? { billDetail: [], eraseOddAmount: 0 } : { billDetail: await reprice(billDetail, destination, trade) } }
    },
  }
}

export function flavoursOf({ names: { flavours } }: SellingTrade): FlavourChoice {
  return { from: flavours, load: getGoodsList }
}
