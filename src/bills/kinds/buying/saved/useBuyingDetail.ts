import type { Button } from '../../../actions/button'
import type { DetailPage } from '../../../detail/useDetail'
import type { BuyingTrade } from '../trade'
import type { BarButtons } from './buttons'
import type { Bill } from '@/api/bill'
import { cloneDeep, pick } from 'es-toolkit'
import { toast } from '@/common/utils/toast'
import { storedAs } from '@/composables/useWrite'
import { act } from '../../../actions/button'
import { isDone } from '../../../core/outcomes'
import { useDetail } from '../../../detail/useDetail'
import { toSettlement } from '../../../trade/buttons'
import { billButtons as looks } from '../constants'
import { isOnTheSpot } from '../origin'
import { buyingBar, useBuyingMenu } from './buttons'

const paymentOf = ({ id: billId, eraseOddAmount, billPayment = [] }: Bill) => cloneDeep({ billId, eraseOddAmount, billPayment })

const withTime = ({ timed }: DetailPage) => pick(timed(), ['businessTime'])

/** A saved purchase or return, to be read and to be moved on. `change` leads to its edit page. */
export function useBuyingDetail(trade: BuyingTrade, change: Button<DetailPage>) {
  /** What the settlement page has handed back is only shown until then. */
  function keepSettlement({ bill, write, forgetUnsent }: DetailPage) {
    const payment = paymentOf(bill)
    return write({
      record: bill.id,
      send: ignoreError => trade.api.savePayment(payment, looks.settle.actionKind, ignoreError),
      replaces: true,
      done() {
        forgetUnsent()
        toast('保存成功')
      },
      tells: [trade.names.listRefresh],
    })
  }

  const activation = act<DetailPage>(looks.active, { key: withTime, after: ({ bill, detailUrl }) => ({ url: detailUrl(bill.id) }) })

  /** A settlement that isn't saved yet takes effect with the bill. */
  function activate(page: DetailPage) {
    if (!page.isUnsent)
      return activation.run(page)
    const { bill: { id }, write, moveOn, detailUrl } = page
    const payment = { ...paymentOf(page.bill), ...withTime(page) }
    return write({
      record: id,
      send: ignoreError => trade.api.savePayment(payment, looks.active.actionKind, ignoreError),
      landed: storedAs(() => trade.api.detailByid({ id }), stored => isDone(looks.active.subUrl, stored)),
      done: () => moveOn({ url: detailUrl(id) }),
      tells: [trade.names.listRefresh],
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
