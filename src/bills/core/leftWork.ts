import type { BillCat } from '@/common/config/bills'
import { askUser } from '@/common/utils/plugin'

export const leftQuestion = ({ name }: Pick<BillCat, 'name'>) => `您当前有尚未保存的${name}，是否继续编辑？`

/** Whether the user goes on with the bill that he has left in the middle, or drops it for a new one. A page that has nothing else to show needs the answer. */
export function askToGoOn(content: string, needsAnswer = false): Promise<boolean> {
  return askUser({ content, confirmText: '继续', cancelText: '新建', maskClick: !needsAnswer })
}
