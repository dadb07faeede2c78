import type { Standing } from './actions'
import type { Rest, Versions } from './versions'
import type { BillCat } from '@/common/config/bills'
import { closePage } from '@/common/utils/navigation'
import { askUser } from '@/common/utils/plugin'
import { findArrived } from '@/composables/write'
import { doubts } from '@/store/doubts'
import { newsOf } from './arrival'
import { contentOfBill, isNew, isOpen, isSameBill, restOf } from './versions'

/** What the user wants with the new bill that he has left in the middle. */
export interface LeftAnswer<B> {
  goesOn: boolean
  /** The bill as the server has it, if the user is to go on from there. */
  stored?: B
  /** What was typed since, and needs a new bill. */
  rest?: Rest<B>
}

export const leftQuestion = ({ name }: Pick<BillCat, 'name'>) => `您当前有尚未保存的${name}，是否继续编辑？`

/** Whether the user goes on with the bill that he has left in the middle, or drops it for a new one. A page that has nothing else to show needs the answer. */
export async function askToGoOn<B extends Standing & { id: string }>(versions: Versions<B>, typed: B, { question = leftQuestion(versions.cat), needsAnswer = false } = {}): Promise<LeftAnswer<B>> {
  const page = getCurrentPages().at(-1)
  const { id } = typed
  const found = doubts.wasSent(id) ? await findArrived(() => versions.read(id)) ?? undefined : undefined
  const isKnown = Boolean(found && isSameBill(versions, found, typed, versions.apart))
  // A bill that was saved before is on the server in any case: that says nothing about the last changes.
  const stored = found && (isKnown || isNew(typed) || !isOpen(found)) ? found : undefined
  const rest = stored && restOf(versions, stored, typed)
  // The user has acted on the stored bill since, and so knows that it was saved.
  if (isKnown && !rest && !doubts.has(id))
    return { goesOn: false }

  function arrivedQuestion(stored: B): string {
    const news = newsOf('单据', stored)
    if (rest)
      return `${news}，之后添加的${rest.words}没有保存，是否继续录入？`
    const isChanged = !isKnown && doubts.isTypedSince(id, contentOfBill(versions, typed))
    return `${news}${isChanged ? '，之后的修改没有保存' : ''}，是否${isOpen(stored) ? '继续编辑' : '查看'}？`
  }

  const goesOn = await askUser({
    // Whoever took it for unsaved would enter it once more.
    content: stored ? arrivedQuestion(stored) : question,
    confirmText: '继续',
    cancelText: '新建',
    maskClick: !needsAnswer,
    // A browser's own back button closes the question all the same, and then the page.
    dismissed: needsAnswer ? () => closePage(page) : undefined,
  })
  return { goesOn, stored, rest }
}
