import type { Handled } from '@/api/bill'
import type { StockTakingBill } from '@/api/stockTaking'
import * as api from '@/api/stockTaking'
import { CATS } from '@/common/config/bills'
import { askUser } from '@/common/utils/plugin'
import { useMask } from '@/composables/useMask'
import { EventKey } from './constants'

type Acted = Pick<StockTakingBill, 'id' | 'billNo' | 'gainLossId' | 'gainLossBillNo'>

interface Action {
  /** What the user is asked about. Without it the action runs at once. */
  asks?: string
  /** It is about the profit/loss bill that was made of the count. */
  isOnProfit?: boolean
  send: (key: { billId: string, billNo?: string }) => Promise<Handled>
}

const ofCount = { billCatId: CATS.INVENTORY.id }
const fromCount = { ...ofCount, operationSource: 10 }

const ACTIONS = {
  compare: { send: key => api.compare([key]) },
  cancelCompare: { asks: '取消比对', send: key => api.cancelCompare([{ ...key, ...ofCount }]) },
  cancel: { asks: '作废', send: key => api.cancel([{ ...key, ...ofCount }]) },
  cancelProfit: { asks: '取消盈亏', isOnProfit: true, send: key => api.cancelProfit([{ ...key, ...fromCount }]) },
  inaction: { asks: '取消生效', isOnProfit: true, send: key => api.inaction([{ ...key, ...fromCount }]) },
  singleQuickActive: { send: ({ billId }) => api.singleQuickActive(billId) },
  quickInactive: { asks: '一键撤销', isOnProfit: true, send: ({ billId }) => api.quickInactive(billId) },
} satisfies Record<string, Action>

export type ActionName = keyof typeof ACTIONS

/** What moves a count from state to state. Where an action has `failed`, the server may have acted all the same. */
export function useCountActions(failed?: () => void) {
  const { attempt } = useMask()

  /** Nothing when the user has declined, or it has failed. */
  async function doAction(name: ActionName, { id, billNo, gainLossId = '', gainLossBillNo }: Acted): Promise<Handled | undefined> {
    const { asks, isOnProfit, send }: Action = ACTIONS[name]
    const key = isOnProfit ? { billId: gainLossId, billNo: gainLossBillNo } : { billId: id, billNo }
    if (asks && !await askUser({ content: `您确定要将此盘点单“${key.billNo}”进行${asks}吗？` }))
      return undefined
    const result = await attempt(async () => await send(key) ?? {}, '加载中')
    if (result)
      uni.$emit(EventKey.INVENTORY_ACTION_BACK)
    else
      failed?.()
    return result
  }

  /** Saves, compares and books in one step. Tells whether it is done. */
  async function quickActive(bill: StockTakingBill): Promise<boolean> {
    return await attempt(() => api.quickActive(bill), '加载中') === 'S_OK'
  }

  return { doAction, quickActive }
}
