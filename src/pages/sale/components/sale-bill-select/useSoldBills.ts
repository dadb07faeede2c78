import type { Choices } from './soldFilter'
import type { Line, SaleBillRow } from '@/api/bill'
import type { SelectorOption } from '@/components/public/pub-selector/choice'
import { omit, pick } from 'es-toolkit'
import { computed, proxyRefs, shallowReactive, toRaw } from 'vue'
import { getList } from '@/api/bill'
import { sale } from '@/bills/kinds/sale/trade'
import { saleReturn } from '@/bills/kinds/saleReturn/trade'
import { SALE_KEYS } from '@/bills/kinds/selling/constants'
import { mayOverwrite } from '@/bills/start/overwriting'
import { useUndoneImport } from '@/bills/taking/useUndoneImport'
import { navigateTo } from '@/common/utils/navigation'
import { storage } from '@/common/utils/storage'
import { toast } from '@/common/utils/toast'
import { useHandOver } from '@/composables/useHandOver'
import { useListPage } from '@/composables/useListPage'
import { useMask } from '@/composables/useMask'
import { useWayOut } from '@/composables/useWayOut'
import { doubts } from '@/store/doubts'
import { fits, losesGoods, returnableLines, returnAgainst } from './soldBills'
import { FILTER_PAGE, noChoices, soldQuestion } from './soldFilter'

const GOODS_PAGE = '/pages/sale/components/sale-bill-select/sale-goods-select'

/** The sale bills of which goods come back. */
export function useSoldBills() {
  const { keys } = saleReturn.names
  const begun = useUndoneImport(keys.add)
  if (!begun)
    return undefined
  const { draft, original } = begun

  const { leave } = useWayOut()
  const { isBusy, attempt } = useMask()

  const customerIds = (storage.get<SelectorOption[]>(keys.party) ?? []).slice(0, 1).map(({ id, name }) => ({ id, name }))
  storage.remove(keys.party)

  const list = useListPage({
    filter: () => ({ ...noChoices(), customerIds, keywords: '' }),
    load: (filter, page) => getList({ data: soldQuestion(filter), page: { ...page, orders: [] } }),
    size: 15,
    searched: noChoices,
    cleared: noChoices,
  })

  /** By id, in the order in which they were ticked. */
  const chosen = shallowReactive(new Map<string, { bill: SaleBillRow, lines: Line[] }>())
  const ticked = computed(() => [...chosen.values()].map(({ bill }) => bill))

  async function toggle(bill: SaleBillRow) {
    if (isBusy.value || chosen.delete(bill.id) || !fits(bill, ticked.value))
      return
    const whole = await attempt(() => sale.api.detailByid({ id: bill.id, isQueryGoodsAll: true }))
    if (whole)
      chosen.set(bill.id, { bill: { ...bill, ...pick(whole, ['contacter', 'phone']) }, lines: returnableLines(whole) })
  }

  const toFilter = useHandOver(FILTER_PAGE, (choices: Choices) => {
    const [customer] = choices.customerIds
    if (customer && customer.id !== ticked.value[0]?.customerId)
      chosen.clear()
    list.search(choices)
  })

  /** Id of the sale that gave the return its header. As long as it is the first one ticked, the header keeps what the user has entered. */
  let sourceId = ''

  async function goOn() {
    const [first] = ticked.value
    const lines = [...chosen.values()].flatMap(({ lines }) => lines)
    if (!lines.length)
      return toast(first ? '当前所选销售单已无可退货商品，请重新选择' : '您还没有选择要调入的销售单')
    const isOther = first.id !== sourceId
    if (isOther && losesGoods(first, toRaw(draft.bill)) && !await mayOverwrite(draft.bill))
      return
    leave(() => {
      if (isOther) {
        doubts.markGivenUp(draft.bill.id)
        draft.replace(returnAgainst(first, toRaw(draft.bill), original))
      }
      sourceId = first.id
      storage.set(SALE_KEYS.SALE_IN_GOODS_LIST, lines)
      navigateTo(GOODS_PAGE)
    })
  }

  return proxyRefs({
    ...list,
    isTicked: ({ id }: SaleBillRow) => chosen.has(id),
    isBarred: (bill: SaleBillRow) => !chosen.has(bill.id) && !fits(bill, ticked.value),
    toggle,
    openFilter: () => toFilter(omit(list.filter.value, ['keywords'])),
    goOn,
  })
}
