import type { SaleBillFilter } from '@/api/bill'
import type { SelectorOption } from '@/components/public/pub-selector/choice'
import type { HandOver } from '@/composables/useHandOver'
import { mapValues } from 'es-toolkit'
import { STATES } from '@/bills/core/actions'
import { SALE_DATASOURCE_TYPE, SALE_EVENTS, SALE_KEYS } from '@/bills/kinds/selling/constants'
import { CATS } from '@/common/config/bills'

/** What the sale bills are narrowed down by, besides the words. */
export type Choices = Record<'billSource' | 'handledIds' | 'goodsIds' | 'customerIds' | 'warehouseIds', SelectorOption[]>

export function noChoices(): Choices {
  return { billSource: [], handledIds: [], goodsIds: [], customerIds: [], warehouseIds: [] }
}

export const FILTER_PAGE: HandOver<Choices> = {
  page: '/pages/sale/components/sale-bill-select/filter',
  key: SALE_KEYS.SALE_ORDER_SELECT_FITER,
  event: SALE_EVENTS.EVENT_SALE_ORDER_SELECT_FILTER_CONFIRM,
}

/** Sources that only returns have: the filters for sales leave them out. */
export const RETURN_SOURCES = [SALE_DATASOURCE_TYPE.PREPAID_SALE_IN, SALE_DATASOURCE_TYPE.SALE_IN].map(String)

const EVER_CREATED = { dateType: '15', dateRangeKind: 99, beginTime: '', endTime: '' }

export function soldQuestion({ keywords, ...choices }: Choices & { keywords: string }): SaleBillFilter {
  return {
    keywords,
    ...mapValues(choices, chosen => chosen.map(({ id }) => String(id))),
    state: [STATES.VALID.code],
    billCatIds: [String(CATS.SALE.id)],
    ...EVER_CREATED,
  }
}
