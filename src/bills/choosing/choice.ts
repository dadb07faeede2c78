import type { PricedParty } from '../lines/price'
import type { Named } from '../settlement/types'
import type { PartyRecord } from '../trade/types'
import type { GoodsSettings } from './goodsSetup'
import type { GoodsFilter, GoodsSource } from './useGoodsSearch'
import type { Bill, Line, OfferedGoodsFilter } from '@/api/bill'
import type { SelectorOption } from '@/components/public/pub-selector/choice'
import type { HandOver } from '@/composables/useHandOver'
import type { Address } from '@/composables/useListPage'

/** What the page of flavours is opened with: which ones are offered, and for whom. */
export interface FlavourQuery extends OfferedGoodsFilter {
  party?: PricedParty
}

/** What the user may enter or choose in the rows of the goods. */
export interface Allowed {
  /** Quantities below zero. */
  negative: boolean
  types: boolean
  flavours: boolean
}

/** How goods are added by speaking. */
export interface Voice {
  /** The type of bill for which the back end looks up the spoken goods. */
  billCat: 'sale' | 'purchase' | 'purchase/return'
  /** Where the microphone stands: beside the cart, or in the title bar. */
  place: 'foot' | 'title'
  /** For a bill on which all goods come back: "退货" makes no line negative. */
  isUnsigned?: boolean
}

/** What a bill type decides about the page where its goods are chosen. */
export interface Choosing<P extends PartyRecord = PartyRecord> {
  search: GoodsSource
  /** What every request for goods carries, besides party and warehouse. */
  fixed?: (bill: Bill, isEdit: boolean) => object
  filter: HandOver<GoodsFilter>
  settings: GoodsSettings
  /** The storage key of the quantities that are typed and not yet on the new bill. */
  typedKey: string
  /** If the address tells of an import: what changes in the new bill, which then has its party and warehouse. Otherwise nothing. */
  presets?: (address: Address, bill: Bill) => Partial<Bill> | undefined
  /** The brands that a bill is limited to (an empty list is no limit), and the storage key where the filter page finds them. */
  brands?: { key: string, of: (bill: Bill, address: Address) => Promise<SelectorOption[]> }
  allows: (bill: Bill) => Allowed
  flavours: HandOver<FlavourQuery, Line[]>
  voice: Voice
  /** Gives the header and lines that the bill gets with another party, or nothing if it stays as it is. */
  moveTo: (bill: Bill, party: P, warehouse: Named) => Promise<Partial<Bill> | undefined>
}
