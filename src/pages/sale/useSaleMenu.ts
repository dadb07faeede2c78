import type { Button } from '@/bills/actions/button'
import type { SharedBill } from '@/bills/kinds/selling/useShare'
import type { Start } from '@/bills/start/useCreate'
import type { SavedTradePage } from '@/bills/trade/useSavedTrade'
import { foldButtons } from '@/bills/actions/folds'
import { saleMenu } from '@/bills/kinds/sale/buttons'
import { billButtons as looks } from '@/bills/kinds/sale/constants'
import { useShare } from '@/bills/kinds/selling/useShare'
import { useCreate } from '@/bills/start/useCreate'
import { ending, endingQuestion, toCopy } from '@/bills/trade/buttons'
import { isIOS } from '@/platform/system'

function sharing(pass: (bill: SharedBill) => unknown): Button<SavedTradePage>['run'] {
  return ({ trade, bill: { id, billNo = '', billCatId, billCatName = trade.cat.name, customerName } }) =>
    pass({ billId: id, billNo, billCatId, billCatName, customerName })
}

/** The menu of the pages that show a saved sale or return. */
export function useSaleMenu(start: Start) {
  const { cat } = start.trade
  const createBill = useCreate()
  const share = useShare(cat)

  const buttons = {
    copy: toCopy(looks.copy),
    new: { ...looks.new, run: () => createBill(start) },
    cancel: ending(looks.cancel, bill => endingQuestion(looks.cancel.text, bill, cat.name)),
    red: ending(looks.red, bill => endingQuestion(looks.red.text, bill, cat.name)),
    shares: [
      { ...looks.share, run: sharing(share.link) },
      { ...looks.shareImage, run: sharing(share.image) },
      // There, other apps can't be handed a table.
      ...isIOS() ? [] : [{ ...looks.shareExcel, run: sharing(share.excel) }],
      { ...looks.saveImage, run: sharing(share.saveImage) },
    ],
  }

  return ({ bill, permissions, place }: SavedTradePage): Button<SavedTradePage>[] =>
    [...foldButtons, ...saleMenu<Button<SavedTradePage>>(bill, permissions, place, buttons)]
}
