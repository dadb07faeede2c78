import type { Count } from './count'
import type { Handled } from '@/api/bill'
import type { StockTakingBill } from '@/api/stockTaking'
import type { TradeActionKind } from '@/bills/core/actions'
import type { Sending } from '@/bills/core/arrival'
import * as api from '@/api/stockTaking'
import { ACTIONS, QUICK_ACTIONS } from '@/bills/core/actions'
import { arrivalOf, asDone } from '@/bills/core/arrival'
import { CATS } from '@/common/config/bills'
import { escapeHtml } from '@/common/utils/html'
import { askUser } from '@/common/utils/plugin'
import { useWrite } from '@/composables/useWrite'
import { counts, EventKey } from './constants'

type Acted = Pick<StockTakingBill, 'id' | 'billNo' | 'gainLossId' | 'gainLossBillNo'>

interface CountAction extends TradeActionKind {
  color?: string
  /** The server gets the id of the profit/loss bill that was made from the count, not the id of the count. */
  isOnProfit?: boolean
  send: (key: { billId: string, billNo?: string }) => Promise<Handled | null>
}

const RED = '#FF4D4F'

const ofCount = { billCatId: CATS.INVENTORY.id }
const fromCount = { ...ofCount, operationSource: 10 }

const asking = (what: string): CountAction['asks'] => ({ billNo }) => `您确定要将此盘点单“${escapeHtml(billNo)}”进行${what}吗？`

export const COUNT_ACTIONS = {
  compare: { ...ACTIONS.PROFITLOSS_COMPARE, send: key => api.compare([key]) },
  cancelCompare: { ...ACTIONS.CANCEL_COMPARE, color: RED, asks: asking('取消比对'), send: key => api.cancelCompare([{ ...key, ...ofCount }]) },
  cancel: { ...ACTIONS.CANCEL, color: RED, asks: asking('作废'), send: key => api.cancel([{ ...key, ...ofCount }]) },
  cancelProfit: { ...ACTIONS.PROFITLOSS_CANCEL, color: RED, asks: asking('取消盈亏'), isOnProfit: true, send: key => api.cancelProfit([{ ...key, ...fromCount }]) },
  inaction: { ...ACTIONS.PROFITLOSS_INACTIVE, asks: asking('取消生效'), isOnProfit: true, send: key => api.inaction([{ ...key, ...fromCount }]) },
  singleQuickActive: { ...QUICK_ACTIONS.SINGLE_QUICK_ACTIVE, color: '#52C41A', send: ({ billId }) => api.singleQuickActive(billId) },
  quickInactive: { ...QUICK_ACTIONS.QUICK_INACTIVE, color: RED, asks: asking('一键撤销'), isOnProfit: true, send: ({ billId }) => api.quickInactive(billId) },
} satisfies Record<string, CountAction>

export type ActionName = keyof typeof COUNT_ACTIONS

/** Whether a count was saved, compared and booked in one step. Any other answer, also none, means that it wasn't. */
const isBooked = async (bill: StockTakingBill) => await api.quickActive(bill) === 'S_OK'

async function saveAndCompare(bill: StockTakingBill, saved?: () => void) {
  const { billId = bill.id, billNo } = await api.save(bill, ACTIONS.PROFITLOSS_COMPARE.code) ?? bill
  saved?.()
  return api.compare([{ billId, billNo }])
}

/** Each sends the whole count as the page has it: to be saved, saved and compared, or saved, compared and booked. */
const WHOLE_WAYS = {
  save: { ...ACTIONS.UPDATE, send: (bill: StockTakingBill) => api.save(bill, ACTIONS.UPDATE.code), title: '保存中' },
  compare: { ...ACTIONS.PROFITLOSS_COMPARE, send: saveAndCompare, title: '加载中' },
  quickActive: { ...QUICK_ACTIONS.QUICK_ACTIVE, send: isBooked, title: '加载中' },
}

export type WholeWay = keyof typeof WHOLE_WAYS

/** What moves a count from state to state. After a failure, `failed` can look at what the server has. */
export function useCountActions(failed?: () => void, { write }: Pick<ReturnType<typeof useWrite>, 'write'> = useWrite()) {
  /** `done` gets what the server has remarked, if anything. */
  async function doAction(name: ActionName, { id, billNo, gainLossId = '', gainLossBillNo }: Acted, done: (remark?: string) => unknown) {
    const action: CountAction = COUNT_ACTIONS[name]
    const { asks, isOnProfit, send } = action
    const key = isOnProfit ? { billId: gainLossId, billNo: gainLossBillNo } : { billId: id, billNo }
    if (asks && !await askUser({ content: asks(key) }))
      return
    await write<Handled | null, StockTakingBill>({
      record: id,
      send: () => send(key),
      landed: asDone(action, () => api.getDetail(id)),
      done: answer => done((answer as Handled | null)?.handles?.[0]?.handleMsg),
      failed,
      tells: [EventKey.INVENTORY_ACTION_BACK],
      title: '加载中',
    })
  }

  /**
   * `done` runs once every step has succeeded, and without `show` also if the count has moved on. With `compare`, `saved`
   * runs as soon as the count is saved: the comparison can still fail.
   */
  function sendWhole(way: WholeWay, bill: StockTakingBill, done: () => unknown, { saved, ...more }: Partial<Sending<Count>> & { saved?: () => void } = {}) {
    const { send, title, ...action } = WHOLE_WAYS[way]
    return write<unknown, StockTakingBill>({
      ...arrivalOf(counts, { bill, action, show: done, ...more }),
      send: () => send(bill, saved),
      done: answer => answer === false ? failed?.() : done(),
      failed,
      tells: [counts.news],
      title,
    })
  }

  return { doAction, sendWhole }
}
