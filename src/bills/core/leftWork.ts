import type { Standing } from './actions'
import type { BillCat } from '@/common/config/bills'
import { askUser } from '@/common/utils/plugin'
import { findArrived } from '@/composables/useWrite'
import { doubts } from '@/store/doubts'
import { getStateByCode, STATES } from './actions'

/** A new bill that was left in the middle. */
interface LeftBill<Stored> {
  id?: string
  /** Asks the server, which refuses what it hasn't got. */
  read: (id: string) => Promise<Stored | null | undefined>
  /** What is to go on a new bill, in words such as "3种商品"; nothing when there is none of it. */
  rest: (stored: Stored) => string
  /** Whether the stored bill is the one that was left. */
  isAsTyped: (stored: Stored) => boolean
}

/** `stored`: the bill has arrived, and whoever goes on does so with what the server has. */
export interface LeftAnswer<Stored> {
  goesOn: boolean
  stored?: Stored
}

export const leftQuestion = ({ name }: Pick<BillCat, 'name'>) => `您当前有尚未保存的${name}，是否继续编辑？`

/** Whether a stored bill can still be changed like one that was never sent. */
export const isOpen = ({ billState }: Standing) => Number(billState) === STATES.SAVED.code

function arrivedQuestion(stored: Standing, rest: string, isAsTyped: boolean): string {
  const news = `您上次提交的单据${getStateByCode(Number(stored.billState))?.name ?? '已提交'}`
  if (rest)
    return `${news}，之后添加的${rest}没有保存，是否继续录入？`
  return `${news}${isAsTyped ? '' : '，之后的修改没有保存'}，是否${isOpen(stored) ? '继续编辑' : '查看'}？`
}

/** Whether the user goes on with the bill that he has left in the middle, or drops it for a new one. A page that has nothing else to show needs the answer. */
export async function askToGoOn<Stored extends Standing>(content: string, left: LeftBill<Stored>, needsAnswer = false): Promise<LeftAnswer<Stored>> {
  const { id = '' } = left
  const stored = doubts.wasSent(id) ? await findArrived(() => left.read(id)) ?? undefined : undefined
  const rest = stored ? left.rest(stored) : ''
  const isAsTyped = Boolean(stored && left.isAsTyped(stored))
  // An action on the stored bill has told him by now.
  if (isAsTyped && !rest && !doubts.has(id))
    return { goesOn: false }
  const goesOn = await askUser({
    // Whoever took it for unsaved would enter it once more.
    content: stored ? arrivedQuestion(stored, rest, isAsTyped) : content,
    confirmText: '继续',
    cancelText: '新建',
    maskClick: !needsAnswer,
  })
  return { goesOn, stored }
}
