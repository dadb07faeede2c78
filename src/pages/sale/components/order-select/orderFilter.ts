import type { SaleOrderFilter } from '@/api/bill'
import type { Customer } from '@/api/customer'
import type { SelectorOption } from '@/components/public/pub-selector/choice'
import type { HandOver } from '@/composables/useHandOver'
import { compact, pick, uniq } from 'es-toolkit'
import { STATES } from '@/bills/core/actions'
import { OVER_STATUS } from '@/bills/kinds/saleOrder/constants'
import { SALE_EVENTS, SALE_KEYS } from '@/bills/kinds/selling/constants'

/** A store may also get what its chain has ordered. */
export type Orderer = Pick<Customer, 'id' | 'name' | 'chainCustomerId'>

/** What the orders are narrowed down by, besides the words. */
export interface Choices extends Record<'busiType' | 'handledIds' | 'goodsIds', SelectorOption[]> {
  customerIds: Orderer[]
  showShippableAmountZero: boolean
}

export function noChoices(): Choices {
  return { busiType: [], handledIds: [], goodsIds: [], customerIds: [], showShippableAmountZero: false }
}

export const ordererOf = (customer: Orderer): Orderer => pick(customer, ['id', 'name', 'chainCustomerId'])

export const FILTER_PAGE: HandOver<Choices> = {
  page: '/pages/sale/components/order-select/filter',
  key: SALE_KEYS.SALE_ORDER_SELECT_FITER,
  event: SALE_EVENTS.EVENT_SALE_ORDER_SELECT_FILTER_CONFIRM,
}

const EVER_CREATED = { dateType: '15', dateRangeKind: 99, beginTime: '', endTime: '' }

const idsOf = (chosen: SelectorOption[]) => chosen.map(({ id }) => String(id))

export function orderQuestion({ keywords, busiType, handledIds, goodsIds, customerIds, showShippableAmountZero }: Choices & { keywords: string }): SaleOrderFilter {
  return {
    keywords,
    busiType: idsOf(busiType),
    handledIds: idsOf(handledIds),
    goodsIds: idsOf(goodsIds),
    customerIds: uniq(compact(customerIds.flatMap(({ id, chainCustomerId }) => [id, chainCustomerId]))),
    showShippableAmountZero,
    state: [STATES.VALID.code],
    overStatus: [OVER_STATUS.OPEN],
    ...EVER_CREATED,
  }
}
