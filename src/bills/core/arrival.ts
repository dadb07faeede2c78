import type { Standing, TradeActionKind } from './actions'
import type { Rest, Versions } from './versions'
import type { Write } from '@/composables/write'
import { askUser } from '@/common/utils/plugin'
import { storedAs } from '@/composables/write'
import { doubts } from '@/store/doubts'
import { getActionByCode, getStateByCode, STATES } from './actions'
import { contentOfBill, isAnother, isNew, isSameBill, restOf } from './versions'

/** For an action whose answer is lost: reads the bill, and gives it if its state shows that the action was done. */
export function asDone<B extends Standing>({ isDone }: Pick<TradeActionKind, 'isDone'>, read: () => Promise<B | null | undefined>) {
  return storedAs(read, stored => isDone?.(stored))
}

/** The text that tells the user in which state the server has his bill: "您上次提交的销售单已生效". */
export const newsOf = (what: string, { billState }: Standing) => `您上次提交的${what}${getStateByCode(Number(billState))?.name ?? '已提交'}`

export interface Sending<B> {
  /** The bill that is sent, as the server is to store it. */
  bill: B
  /** The action that goes with the save, such as 生效. */
  action: Pick<TradeActionKind, 'code'>
  /** Shows the stored bill. `isOver`: the user wants nothing more of what he has typed, so the phone needn't keep it. */
  show: (isOver: boolean) => void
  /** Makes a new bill of the rest, on the page where the bill was entered. Resolves with whether that worked. */
  goOn?: (rest: Rest<B>) => Promise<boolean>
}

/**
 * How `useWrite` finds out what has become of a bill whose answer is lost. As long as the stored bill is
 * in the state that the page knows, the bill is sent again. If it has moved on, the user is told what the
 * server has, and what he has added since is only dropped if he says so.
 */
export function arrivalOf<B extends Standing & { id: string }>(versions: Versions<B>, { bill, action, show, goOn }: Sending<B>): Pick<Write<unknown, B>, 'record' | 'repeats' | 'closing'> {
  const content = versions.isPart ? undefined : contentOfBill(versions, bill)
  const isTypedSince = Boolean(content) && doubts.isTypedSince(bill.id, content!)
  const standsAt = isNew(bill) ? STATES.SAVED.code : Number(bill.billState)
  const { isDone } = getActionByCode(action.code) ?? {}
  const isThere = (stored: B) => isDone ? isDone(stored) : Number(stored.billState) === standsAt

  async function overtaken(stored: B): Promise<boolean> {
    const rest = restOf(versions, stored, bill)
    const news = newsOf(versions.cat.name, stored)
    // Unless `isTypedSince`, the server may only write the same in another way: the user is asked to check, not told of a loss.
    const change = isSameBill(versions, stored, bill) ? '' : isTypedSince ? '，之后的修改没有保存' : '，内容可能有出入，请核对'
    const question = { title: '提示', maskClick: false, cancelText: '查看单据' }
    const offer = `。是否将之后添加的${rest?.words}录入新的${versions.cat.name}？`
    if (rest && goOn && await askUser({ ...question, content: news + change + offer, confirmText: '继续录入' }))
      return goOn(rest)
    if (!rest || !goOn)
      await askUser({ ...question, content: `${news}${change}。`, showCancel: false, confirmText: '查看单据' })
    const isOver = !rest || Boolean(goOn)
    show(isOver)
    return isOver
  }

  return {
    record: bill.id,
    repeats: true,
    closing: {
      content,
      read: () => versions.read(bill.id),
      isClosed: stored => Number(stored.billState) !== standsAt || isAnother(versions, stored, bill),
      isSame: stored => isThere(stored) && isSameBill(versions, stored, bill),
      overtaken,
    },
  }
}
