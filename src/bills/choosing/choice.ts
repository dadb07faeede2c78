import type { Bill, OfferedGoods, OfferedGoodsFilter } from '@/api/bill'
import type { Page, PageQuery } from '@/common/utils/request'

/** What a bill type decides about the page where its goods are chosen. */
export interface GoodsChoice {
  load: (query: PageQuery<OfferedGoodsFilter>) => Promise<Page<OfferedGoods>>
  /** Each goods has a field for what comes along as a gift, if the user wants one. */
  hasGifts: boolean
  /** What is left open on that bill. */
  allows: (bill: Bill) => {
    /** Goods that come back, as negative quantities. */
    returns: boolean
    saleTypes: boolean
    flavours: boolean
  }
}
