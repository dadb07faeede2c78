import type { FlavourQuery } from '../../choosing/choice'
import type { GoodsSettings } from '../../choosing/goodsSetup'
import type { GoodsFilter } from '../../choosing/useGoodsSearch'
import type { LineSettings } from '../../line-editor/editing'
import type { Names, Trade } from '../../trade/types'
import type { Line } from '@/api/bill'
import type { Customer } from '@/api/customer'
import type { HandOver } from '@/composables/useHandOver'

export interface SellingNames extends Names {
  goodsFilter: HandOver<GoodsFilter>
  flavours: HandOver<FlavourQuery, Line[]>
  goodsSettings: GoodsSettings
  lineSettings: LineSettings
}

/** A type of bill that is made with a customer. */
export interface SellingTrade extends Trade<Customer> {
  names: SellingNames
}
