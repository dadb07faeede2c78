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
  /** Whose goods the back end matches. */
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
  /** Keeps the quantities that are typed for the new bill and not yet on it. */
  typedKey: string
  /** For an address that says that the new bill has its party and warehouse already: what still changes in its header. */
  presets?: (address: Address, bill: Bill) => Partial<Bill> | undefined
  /** The only brands that a bill may have, and where the filter page finds them. None: it may have any. */
  brands?: { key: string, of: (bill: Bill, address: Address) => Promise<SelectorOption[]> }
  allows: (bill: Bill) => Allowed
  flavours: HandOver<FlavourQuery, Line[]>
  voice: Voice
  /** Header and lines of the bill for another party; nothing to leave it as it is. */
  moveTo: (bill: Bill, party: P, warehouse: Named) => Promise<Partial<Bill> | undefined>
}
