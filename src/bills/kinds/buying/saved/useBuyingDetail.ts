import type { Button } from '../../../actions/button'
import type { DetailPage } from '../../../detail/useDetail'
import type { BuyingTrade } from '../trade'
import type { BarButtons } from './buttons'
import { pick } from 'es-toolkit'
import { toast } from '@/common/utils/toast'
import { useMask } from '@/composables/useMask'
import { act } from '../../../actions/button'
import { useDetail } from '../../../detail/useDetail'
import { toSettlement } from '../../../trade/buttons'
import { billButtons as looks } from '../constants'
import { isOnTheSpot } from '../origin'
import { buyingBar, useBuyingMenu } from './buttons'

const withTime = ({ timed }: DetailPage) => pick(timed(), ['businessTime'])

/** A saved purchase or return, to be read and to be moved on. `change` leads to its edit page. */
export function useBuyingDetail(trade: BuyingTrade, change: Button<DetailPage>) {
  const { withMask } = useMask()

  /** What the settlement page has handed back is only shown until then. */
  function keepSettlement({ bill: { id: billId, eraseOddAmount, billPayment = [] }, perform, tellList, forgetUnsent }: DetailPage) {
    return perform(async (ignoreError) => {
      await withMask(() => trade.api.savePayment({ billId, eraseOddAmount, billPayment }, looks.settle.actionKind, ignoreError))
      forgetUnsent()
      tellList()
      toast('保存成功')
    })
  }

  const activation = act<DetailPage>(looks.active, { key: withTime, after: ({ bill, detailUrl }) => ({ url: detailUrl(bill.id) }) })

  /** A settlement that isn't saved yet takes effect with the bill. */
  function activate(page: DetailPage) {
    if (!page.isUnsent)
      return activation.run(page)
    const { bill: { id: billId, eraseOddAmount, billPayment = [] }, perform, finish, detailUrl } = page
    const payment = { billId, eraseOddAmount, billPayment, ...withTime(page) }
    return perform(async (ignoreError) => {
      await withMask(() => trade.api.savePayment(payment, looks.active.actionKind, ignoreError))
      finish({ url: detailUrl(billId) })
    })
  }

  const buttons: BarButtons<Button<DetailPage>> = {
    change,
    settle: { ...looks.settle, run: keepSettlement },
    active: { ...activation, run: activate },
    feeActive: toSettlement(looks.feeActive, 'edit=true&submit=true'),
    inactive: act<DetailPage>(looks.inactive, {
      asks: () => `您确定要取消生效此${trade.cat.name}吗？`,
      key: withTime,
      after: ({ bill }) => ({ url: `${trade.names.pages.detail}?billId=${bill.id}` }),
    }),
  }

  return useDetail(trade, {
    keepsSettlement: true,
    homes: ['pages/purchase/list/index', 'pages/visit/customer/detail'],
    isAllowed: ({ bill, permissions, place }) => permissions.bill_detail || isOnTheSpot(bill, place),
    bar: page => buyingBar(page, buttons),
    menu: useBuyingMenu(trade),
  })
}
