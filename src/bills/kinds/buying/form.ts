import type { Form } from '../../form/useForm'
import type { Road } from '../../trade/roads'
import type { BuyingTrade } from './trade'
import type { Bill } from '@/api/bill'
import type { Supplier } from '@/api/supplier'
import { getDateTime } from '@/common/utils/timer'
import { getPageOperPerm, GRANT_KEYS } from '../../core/permissions'
import { newBillRoad, useForm } from '../../form/useForm'
import { formButtons, headerChecks } from '../../form/usual'
import { amountsWithFees } from './amounts'
import { buyingOriginOf } from './origin'

interface BuyingForm {
  /** The buttons after "保存". */
  buttons: Form['buttons']
  /** What a save without a settlement sends. `due` is what the bill comes to. */
  body: (bill: Bill, due: number) => Bill
}

/** A new bill doesn't keep the times that the server or a document gave it, only those that the user has chosen on this page. */
function timesOf({ filledInAt, receiverTime, businessTime }: Bill): Partial<Bill> {
  const now = getDateTime()
  const isChosen = filledInAt && receiverTime !== filledInAt
  return { filledInAt: now, receiverTime: isChosen ? receiverTime : now, businessTime: filledInAt ? businessTime : '' }
}

/** The header of a new purchase or return, and its save. */
export function useBuyingForm(trade: BuyingTrade, { buttons, body }: BuyingForm) {
  const counted = { ...trade, amounts: amountsWithFees }

  const road: Road = {
    ...newBillRoad,
    send: ({ bill, actionKind }, ignoreError) => trade.api.save(body(bill, counted.amounts(bill).due), actionKind, ignoreError),
  }

  const page = useForm<Supplier>(counted, {
    checks: headerChecks(counted, { handler: '经手人', due: '应收金额' }),
    buttons: bill => [
      ...buyingOriginOf(bill).isCar && getPageOperPerm(bill.tblActions, GRANT_KEYS.add).approval ? [formButtons.approve] : [],
      formButtons.save,
      ...buttons(bill),
    ],
    road: () => road,
    mayPark: bill => !buyingOriginOf(bill).isOnTheRoad,
  })

  page?.change(timesOf(page.bill))
  return page
}
