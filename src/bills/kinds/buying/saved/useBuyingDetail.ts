import type { Button } from '../../../actions/button'
import type { DetailPage } from '../../../detail/useDetail'
import type { BuyingTrade } from '../trade'
import { useDetail } from '../../../detail/useDetail'
import { isOnTheSpot } from '../origin'
import { buyingBar, detailButtons, useBuyingMenu } from './buttons'

/** The detail page of a saved purchase or return. `change` is the button that leads to the edit page. */
export function useBuyingDetail(trade: BuyingTrade, change: Button<DetailPage>) {
  const buttons = detailButtons(trade, change)

  return useDetail(trade, {
    keepsSettlement: true,
    homes: ['pages/purchase/list/index', 'pages/visit/customer/detail'],
    isAllowed: ({ bill, permissions, place }) => permissions.bill_detail || isOnTheSpot(bill, place),
    bar: page => buyingBar(page, buttons),
    menu: useBuyingMenu(trade),
  })
}
