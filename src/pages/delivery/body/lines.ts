import type { DeliveryLine, SettledAmounts } from '@/api/delivery'
import { DELIVERY } from '@/bills/kinds/selling/delivery'
import { BILL_TYPE } from '../constants'

const itemMoneyList: { text: string, field: keyof SettledAmounts }[] = [
  { text: '资金账户', field: 'finAccountAmount' },
  { text: '挂账', field: 'chargeAmount' },
  { text: '普通预收', field: 'generalAdvanceAmount' },
  { text: '专项预收', field: 'specialAdvanceAmount' },
  { text: '抹零', field: 'eraseOddAmount' },
  { text: '市场费用抵货款', field: 'displayMarketFeeAmount' },
  { text: '经手人代收', field: 'handledByAmount' },
]

/** How a bill is paid. One that isn't settled yet, and wholly on account, shows nothing. */
export function moneyRowsOf(line: Partial<DeliveryLine>) {
  const rows = itemMoneyList
    .map(({ text, field }) => ({ text, field, value: line[field] ?? '' }))
    .filter(({ field, value }) => field === 'eraseOddAmount' ? Number(value) : value !== '')
  const isUntouched = line.billType !== BILL_TYPE.OLD_RECEIVABLE && !line.hasSettlement && rows.every(({ field }) => field === 'chargeAmount')
  return isUntouched ? [] : rows
}

export const LINE_ACTIONS = {
  phone: '拨打电话',
  addSale: '新增销售',
  addReturn: '新增退货',
  noSent: '未送',
  cancelNoSent: '取消未送',
  changeOrder: '改单',
  settlement: '结算',
  cancelSettlement: '取消结算',
}

export type LineActionKey = keyof typeof LINE_ACTIONS

const SUB_CATEGORY = { USUAL: '10', PAID_WITH_ORDER: '20', FOR_DISPLAY: '60', OLD_RECEIVABLE: '90' }

const isOf = ({ billSubCatId }: Partial<DeliveryLine>, ...codes: string[]) => codes.includes(String(billSubCatId))

/** Its goods left the warehouse with the car: they can only be taken or refused. */
export const isCarried = (line: DeliveryLine) => isOf(line, SUB_CATEGORY.USUAL, SUB_CATEGORY.PAID_WITH_ORDER)

/** What an order has paid for, and what is given for a display, is never settled at the door. */
export const isPayable = (line: Partial<DeliveryLine>) => !line.isNotDelivered && !isOf(line, SUB_CATEGORY.PAID_WITH_ORDER, SUB_CATEGORY.FOR_DISPLAY)

function buttonsOf(line: Partial<DeliveryLine>): LineActionKey[] {
  if (line.isNotDelivered)
    return ['cancelNoSent']
  if (line.hasSettlement)
    return ['settlement', 'cancelSettlement']
  if (isOf(line, SUB_CATEGORY.OLD_RECEIVABLE))
    return ['settlement']
  return isPayable(line) ? ['noSent', 'changeOrder', 'settlement'] : ['noSent', 'changeOrder']
}

/** What the driver can do with a bill at the door. */
export function actionsOf(line: Partial<DeliveryLine>): { menu: LineActionKey[], buttons: LineActionKey[] } {
  const buttons = buttonsOf(line)
  const mayAdd = buttons.includes('changeOrder') && Number(line.linkDataSourceType) !== DELIVERY.source
  return {
    menu: mayAdd ? ['phone', 'addSale', 'addReturn'] : ['phone'],
    // A customer who has refused goods was reached: 未送 makes no sense.
    buttons: line.isReturn ? buttons.filter(key => key !== 'noSent' && key !== 'cancelNoSent') : buttons,
  }
}
