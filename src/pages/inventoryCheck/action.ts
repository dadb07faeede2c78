import type { Handled } from '@/api/bill'
import type { StockTakingBill } from '@/api/stockTaking'
import * as api from '@/api/stockTaking'
import { CATS } from '@/common/config/bills'
import { askUser } from '@/common/utils/plugin'
import { storedAs, useWrite } from '@/composables/useWrite'
import { BOOKED, CANCELLED, CODES, COMPARED, EventKey, GENERATED, SAVED } from './constants'

type Acted = Pick<StockTakingBill, 'id' | 'billNo' | 'gainLossId' | 'gainLossBillNo'>

interface Action {
  /** What the user is asked about. Without it the action runs at once. */
  asks?: string
  /** It is about the profit/loss bill that was made of the count. */
  isOnProfit?: boolean
  /** The state that the count is in afterwards. */
  leadsTo: number
  send: (key: { billId: string, billNo?: string }) => Promise<Handled | null>
}

const ofCount = { billCatId: CATS.INVENTORY.id }
const fromCount = { ...ofCount, operationSource: 10 }

const ACTIONS = {
  compare: { leadsTo: COMPARED, send: key => api.compare([key]) },
  cancelCompare: { asks: '取消比对', leadsTo: SAVED, send: key => api.cancelCompare([{ ...key, ...ofCount }]) },
  cancel: { asks: '作废', leadsTo: CANCELLED, send: key => api.cancel([{ ...key, ...ofCount }]) },
  cancelProfit: { asks: '取消盈亏', isOnProfit: true, leadsTo: COMPARED, send: key => api.cancelProfit([{ ...key, ...fromCount }]) },
  inaction: { asks: '取消生效', isOnProfit: true, leadsTo: GENERATED, send: key => api.inaction([{ ...key, ...fromCount }]) },
  singleQuickActive: { leadsTo: BOOKED, send: ({ billId }) => api.singleQuickActive(billId) },
  quickInactive: { asks: '一键撤销', isOnProfit: true, leadsTo: SAVED, send: ({ billId }) => api.quickInactive(billId) },
} satisfies Record<string, Action>

export type ActionName = keyof typeof ACTIONS

/** The answer of a count that was saved, compared and booked in one step. Any other means that it wasn't. */
const BOOKED_ANSWER = 'S_OK'

/** What moves a count from state to state. After a failure, `failed` can look at what the server has. */
export function useCountActions(failed?: () => void) {
  const { write, attempt } = useWrite()

  /** `send` leads to that state. */
  function move<Answer>(id: string, leadsTo: number, send: () => Promise<Answer>, done: (answer: Answer | StockTakingBill) => unknown) {
    return write<Answer, StockTakingBill>({
      record: id,
      send,
      landed: storedAs(() => api.getDetail(id), ({ billState }) => billState === leadsTo),
      done,
      failed,
      tells: [EventKey.INVENTORY_ACTION_BACK],
      title: '加载中',
    })
  }

  /** `done` gets what the server has remarked, if anything. */
  async function doAction(name: ActionName, { id, billNo, gainLossId = '', gainLossBillNo }: Acted, done: (remark?: string) => unknown) {
    const { asks, isOnProfit, leadsTo, send }: Action = ACTIONS[name]
    const key = isOnProfit ? { billId: gainLossId, billNo: gainLossBillNo } : { billId: id, billNo }
    if (!asks || await askUser({ content: `您确定要将此盘点单“${key.billNo}”进行${asks}吗？` }))
      await move(id, leadsTo, () => send(key), answer => done(answer && 'handles' in answer ? answer.handles?.[0]?.handleMsg : undefined))
  }

  /** Saves, compares and books in one step. */
  function quickActive(bill: StockTakingBill, done: () => unknown) {
    return move(bill.id, BOOKED, () => api.quickActive(bill), answer => typeof answer === 'object' || answer === BOOKED_ANSWER ? done() : failed?.())
  }

  /** Saves a count that was entered, and compares it at once. */
  function saveAndCompare(bill: StockTakingBill, done: () => unknown) {
    return move(bill.id, COMPARED, async () => {
      const { billId = bill.id, billNo } = await api.save(bill, CODES.compare) ?? bill
      return api.compare([{ billId, billNo }])
    }, done)
  }

  return { write, attempt, doAction, quickActive, saveAndCompare }
}
