import { CATS } from '@/common/config/bills'
import { navigateTo } from '@/common/utils/navigation'

/** By category, the address of the page that shows a bill. The bill's id has to be added at the end. */
export const BILL_PAGES: Record<number, string | undefined> = {
  [CATS.SALE_ORDER.id]: '/pages/saleOrder/detail/detail?backLevel=1&billId=',
  [CATS.ADVANCE_PAYMENT.id]: '/pages/collection/info/info?id=',
  [CATS.SALE.id]: '/pages/sale/detail/detail?backLevel=1&billId=',
  [CATS.SALE_RETURN.id]: '/pages/sale/return/detail/detail?backLevel=1&billId=',
  [CATS.INVENTORY_PROFIT_LOSS.id]: '/pages/inventoryProfitLoss/detail?billId=',
  [CATS.INVENTORY.id]: '/pages/inventoryCheck/detail/index?id=',
  [CATS.DISPATCH.id]: '/pages/dispatch/detail/detail?billId=',
  [CATS.PURCHASE.id]: '/pages/purchase/detail/index?backLevel=1&billId=',
  [CATS.PURCHASE_RETURN.id]: '/pages/purchaseReturn/detail/index?backLevel=1&billId=',
  [CATS.FEE_EXPENSE.id]: '/pages/fee/info/info?id=',
  [CATS.RECEIPT.id]: '/pages/receipt/info/info?id=',
}

/** The address of the page that shows a bill; nothing for a category that the app has no page for. */
export function billAddress(catId: number | string | undefined, billId: string): string | undefined {
  const page = BILL_PAGES[Number(catId)]
  return page && page + billId
}

/** Shows a bill without its actions. Tells whether the app has a page for it. */
export function jumpToView(catId: number | string | undefined, billId: string): boolean {
  const address = billAddress(catId, billId)
  if (address)
    navigateTo(`${address}&strictMode=true`)
  return Boolean(address)
}
