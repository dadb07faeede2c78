import type { MarketAgreement } from '@/api/bill'
import type { SelectorOption } from '@/components/public/pub-selector/choice'
import { mapValues } from 'es-toolkit'
import { proxyRefs } from 'vue'
import { getMarketActivityCashList } from '@/api/bill'
import { sale } from '@/bills/kinds/sale/trade'
import { MARKET_GOODS_PAGE, SALE_KEYS } from '@/bills/kinds/selling/constants'
import { mayOverwrite } from '@/bills/start/overwriting'
import { useUndoneImport } from '@/bills/taking/useUndoneImport'
import { navigateTo } from '@/common/utils/navigation'
import { storage } from '@/common/utils/storage'
import { named } from '@/components/business/filter-rows/chosen'
import { useListPage } from '@/composables/useListPage'
import { useWayOut } from '@/composables/useWayOut'

type Choices = Record<'customerIds' | 'brandIds', SelectorOption[]>

const OVERWRITE = '原选定商品会被覆盖， 请确认是否重新调入市场活动兑付单？'

const noChoices = (): Choices => ({ customerIds: [], brandIds: [] })

/** The market agreements with goods that are still due. The new sale pays out one of them. */
export function useAgreements() {
  const { keys } = sale.names
  const bill = useUndoneImport(keys.add)?.draft.bill
  if (!bill)
    return undefined

  const { leave } = useWayOut()

  const customerIds = named(storage.get<SelectorOption[]>(keys.party)?.slice(0, 1))
  storage.remove(keys.party)

  const list = useListPage<MarketAgreement, Choices & { keywords: string }>({
    filter: () => ({ ...noChoices(), customerIds, keywords: '' }),
    load: ({ keywords, ...choices }, page) => getMarketActivityCashList({
      data: { keywords, ...mapValues(choices, chosen => chosen.map(({ id }) => String(id))) },
      page: { ...page, orders: [] },
    }),
    size: 10,
    searched: noChoices,
  })

  async function choose(agreement: MarketAgreement) {
    if (bill?.dataSourceId !== agreement.id && !await mayOverwrite(bill, OVERWRITE))
      return
    leave(() => {
      storage.set(SALE_KEYS.SALE_BILL_MARKET_DATA, agreement)
      navigateTo(`${MARKET_GOODS_PAGE}?signId=${agreement.id}`)
    })
  }

  return { list: proxyRefs(list), bill, choose }
}
