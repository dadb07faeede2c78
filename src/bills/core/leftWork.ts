import type { BillCat } from '@/common/config/bills'
import { askUser } from '@/common/utils/plugin'
import { hasArrived } from '@/composables/useWrite'
import { doubts } from '@/store/doubts'

/** A new bill that was left in the middle. */
interface LeftBill {
  id?: string
  /** Asks the server, which refuses what it hasn't got. */
  read: (id: string) => Promise<unknown>
}

export const leftQuestion = ({ name }: Pick<BillCat, 'name'>) => `您当前有尚未保存的${name}，是否继续编辑？`

/** Whether the user goes on with the bill that he has left in the middle, or drops it for a new one. A page that has nothing else to show needs the answer. */
export async function askToGoOn(content: string, { id = '', read }: LeftBill, needsAnswer = false): Promise<boolean> {
  const isSaved = doubts.has(id) && await hasArrived(() => read(id))
  return askUser({
    // Whoever took it for unsaved would enter it once more.
    content: isSaved ? '您上次提交的单据已保存，是否继续编辑？' : content,
    confirmText: '继续',
    cancelText: '新建',
    maskClick: !needsAnswer,
  })
}
