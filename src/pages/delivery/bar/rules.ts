import type { PageType } from '../constants'
import type { Bar } from '@/bills/actions/button'
import type { Permissions } from '@/bills/core/permissions'
import { compact, mapValues } from 'es-toolkit'
import { DELIVERED, ON_THE_ROAD, WAITING } from '../constants'

const LOOKS = {
  cancelCar: { text: '取消出车', icon: 'depature-cancel' },
  outCar: { text: '出车', icon: 'save' },
  finish: { text: '配送完成' },
  payBill: { text: '对单缴款', icon: 'check-payment' },
  reconciliation: { text: '按客户对账', icon: 'reconcile-customer' },
  batchSettlement: { text: '批量结算', icon: 'settle-save' },
  reconciliationBatchSettlement: { text: '批量结算', icon: 'settle-save' },
  determineSettlement: { text: '确定结算', icon: 'settle-save' },
  hangAccount: { text: '全挂账', icon: 'save' },
  funds: { text: '全资金', icon: 'settle-save' },
  cancel: { text: '取消配送', icon: 'delivery-cancel' },
  returnList: { text: '退货清单', icon: 'edit' },
  accountList: { text: '配送统计', icon: 'picking-view' },
}

export type ButtonKey = keyof typeof LOOKS

export interface BarButton {
  key: ButtonKey
  text: string
  icon?: string
}

export const billButtons: Record<ButtonKey, BarButton> = mapValues(LOOKS, (look, key) => ({ ...look, key }))

export interface BarFacts {
  pageType: PageType
  billState?: number
  may: Pick<Permissions, 'departure' | 'cancel_departure' | 'delivery' | 'cancel_delivery'>
  /** The tenant lets drivers settle bill by bill. */
  isSinglePayment: boolean
  /** This user has the right to do so. */
  maySettle: boolean
}

/** From left to right. */
function offered({ pageType, billState, may, isSinglePayment, maySettle }: BarFacts): (ButtonKey | false)[] {
  if (pageType === 'reconciliation')
    return ['reconciliationBatchSettlement', 'determineSettlement']
  if (pageType === 'statistics')
    return ['returnList', 'finish']
  if (billState === WAITING)
    return [may.departure && 'outCar']
  if (billState === DELIVERED)
    return [may.cancel_delivery && 'cancel', 'accountList', 'returnList']
  if (billState !== ON_THE_ROAD)
    return []
  if (pageType === 'info')
    return [may.cancel_departure && 'cancelCar', isSinglePayment && maySettle && 'payBill', may.delivery && 'finish']
  if (pageType === 'payBill')
    return [isSinglePayment && 'reconciliation', isSinglePayment && 'batchSettlement', may.delivery && 'finish']
  return isSinglePayment ? ['hangAccount', 'funds'] : []
}

/** The last button that the user has is the main one. */
export function barOf(facts: BarFacts): Bar<BarButton> {
  const buttons = compact(offered(facts)).map(key => billButtons[key])
  return { main: buttons.at(-1), sub: buttons.slice(0, -1) }
}
