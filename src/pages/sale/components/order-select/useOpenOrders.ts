import type { Choices, Orderer } from './orderFilter'
import type { SaleOrderRow } from '@/api/bill'
import { omit } from 'es-toolkit'
import { proxyRefs, ref, toRaw } from 'vue'
import { getOrderById, getOrderList } from '@/api/bill'
import { useDraft } from '@/bills/core/useDraft'
import { saleAgainst, toOrderGoodsSelect } from '@/bills/kinds/sale/orderIn'
import { sale } from '@/bills/kinds/sale/trade'
import { mayOverwrite } from '@/bills/start/overwriting'
import { storage } from '@/common/utils/storage'
import { useHandOver } from '@/composables/useHandOver'
import { useListPage } from '@/composables/useListPage'
import { useMask } from '@/composables/useMask'
import { useWayOut } from '@/composables/useWayOut'
import { doubts } from '@/store/doubts'
import { FILTER_PAGE, noChoices, ordererOf, orderQuestion } from './orderFilter'

const OVERWRITE = '原选定商品会被覆盖， 请确认是否重新调入订单？'

/** The orders that still have goods to ship, one of which the new sale is made from. */
export function useOpenOrders() {
  const { keys } = sale.names
  const draft = useDraft(keys.add)
  if (!draft)
    return undefined
  const { bill } = draft

  const { leave, isLeft } = useWayOut()
  const { isBusy, attempt } = useMask()

  const customerIds = (storage.get<Orderer[]>(keys.party) ?? []).slice(0, 1).map(ordererOf)
  storage.remove(keys.party)

  const list = useListPage<SaleOrderRow, Choices & { keywords: string }>({
    filter: () => ({ ...noChoices(), customerIds, keywords: '' }),
    load: (filter, page) => getOrderList({ data: orderQuestion(filter), page: { ...page, orders: [] } }),
    size: 10,
    searched: noChoices,
    cleared: noChoices,
  })
  const toFilter = useHandOver(FILTER_PAGE, list.search)

  const currentId = ref(bill.saleBookingId)

  async function choose({ id }: SaleOrderRow) {
    const isOther = id !== bill.saleBookingId
    if (isBusy.value || isLeft() || (isOther && !await mayOverwrite(bill, OVERWRITE)))
      return
    currentId.value = id
    const order = await attempt(() => getOrderById(id))
    if (!order)
      return
    leave(() => {
      if (isOther)
        doubts.markGivenUp(bill.id)
      draft?.replace(saleAgainst(order, toRaw(bill)))
      toOrderGoodsSelect(order, bill)
    })
  }

  return proxyRefs({ list: proxyRefs(list), currentId, choose, openFilter: () => toFilter(omit(list.filter.value, ['keywords'])) })
}
