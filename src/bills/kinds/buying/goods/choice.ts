import type { Choosing, Voice } from '../../../choosing/choice'
import type { FlavourChoice } from '../../../flavours/useFlavours'
import type { BuyingTrade } from '../trade'
import type { Bill } from '@/api/bill'
import type { Supplier } from '@/api/supplier'
import { omit, pick } from 'es-toolkit'
import { getGoodsList, getOrderDetail } from '@/api/purchase'
import { CATS } from '@/common/config/bills'
import { doubts } from '@/store/doubts'
import { NO_SOURCE } from '../../../core/sources'
import { repriceLines } from '../../../trade/reprice'
import { buyingOriginOf } from '../origin'
import { withoutRebate } from '../recordTypes'
import { keepsToBrands } from '../suppliers'

/** Goods that aren't disabled. Those that are no longer sold (-2) can still be bought; those no longer bought (-1) only returned. */
const USABLE = { scene: 30, status: false, queryStrategy: 20 }
const BUYABLE = [1, -2]
const RETURNABLE = [1, -1, -2]

const ASKED = ['supplierId', 'warehouseId', 'keywords', 'brandIds', 'goodsKindsIds', 'labels', 'unitType'] as const

function searchOf({ cat }: BuyingTrade): Choosing['search'] {
  return ({ data, page }) => getGoodsList({
    page,
    data: {
      ...USABLE,
      busiState: cat.id === CATS.PURCHASE_RETURN.id ? RETURNABLE : BUYABLE,
      ...pick(data as typeof data & Pick<Bill, 'supplierId'>, ASKED),
      billCatId: cat.id,
      stockQuery: data.stockQuery || null,
      mainGoodsId: data.mainGoodsId ?? '',
    },
  })
}

/** A special order limits its bills to some brands. */
async function brandsOf(bill: Bill) {
  if (!bill.saleBookingId || !buyingOriginOf(bill).isSpecialOrder)
    return []
  const order = await getOrderDetail(bill.saleBookingId)
  return (order?.billBrand ?? []).map(({ brandId, brandName }) => ({ id: brandId, name: brandName }))
}

/** Another supplier turns a bill made from a document into an ordinary one: document and freight belong to the old supplier. */
const ORDINARY = { ...NO_SOURCE, purchaseOrderId: '', isPurchase: undefined, shippableAmount: undefined, freight: '', unloadGoodsCost: '', eraseOddAmount: 0 } satisfies Partial<Bill>

interface Ways {
  voice: Omit<Voice, 'place'>
  /** Whether quantities may be below zero. */
  negative: (bill: Bill) => boolean
}

export function choiceOf(trade: BuyingTrade, { voice, negative }: Ways): Choosing<Supplier> {
  const { names } = trade
  return {
    search: searchOf(trade),
    filter: names.goodsFilter,
    settings: names.goodsSettings,
    typedKey: names.typedKey,
    brands: { key: names.brandsKey, of: brandsOf },
    flavours: names.flavours,
    voice: { ...voice, place: 'title' },

    allows: bill => ({ negative: negative(bill), types: !buyingOriginOf(bill).isSpecialOrder, flavours: !buyingOriginOf(bill).isOrder }),

    async moveTo({ id: billId, supplierId, purchaseOrderId, isPurchase, billDetail }, supplier, warehouse) {
      // The user may have gone back from an import. If the bill had been sent by then, its imported goods are still on it.
      const isUndone = (purchaseOrderId || isPurchase) && doubts.wasGivenUp(billId)
      const header = { ...trade.party.fields(supplier), ...(purchaseOrderId || isUndone) && ORDINARY }
      // Quantities typed for the old supplier go too: they were added to the bill just before this call.
      if (supplierId && (isUndone || keepsToBrands(supplier)))
        return { ...header, billDetail: [], eraseOddAmount: 0 }
      const destination = { billId, partyId: supplier.id, warehouseId: warehouse.id }
      const lines = billDetail.map(line => omit(withoutRebate(line), ['busiOrderGoodsId']))
      return { ...header, billDetail: await repriceLines(lines, destination, trade, ['unitPriceIsForward']) }
    },
  }
}

export function flavoursOf(trade: BuyingTrade): FlavourChoice {
  return { from: trade.names.flavours, load: searchOf(trade) }
}
