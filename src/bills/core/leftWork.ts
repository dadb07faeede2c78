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
  /** The bill as the server has it, if the user is to go on with that one. */
  stored?: B
  /** What the user has typed since that version was sent, and needs a new bill. */
  rest?: Rest<B>
}

export const leftQuestion = ({ name }: Pick<BillCat, 'name'>) => `您当前有尚未保存的${name}，是否继续编辑？`

/** Asks whether the user goes on with his unfinished bill or begins a new one. `needsAnswer` is for a page that has nothing else to show. */
export async function askToGoOn<B extends Standing & { id: string }>(versions: Versions<B>, typed: B, { question = leftQuestion(versions.cat), needsAnswer = false } = {}): Promise<LeftAnswer<B>> {
  const page = getCurrentPages().at(-1)
  const { id } = typed
  const found = doubts.wasSent(id) ? await findArrived(() => versions.read(id)) ?? undefined : undefined
  const isKnown = Boolean(found && isSameBill(versions, found, typed, versions.apart))
  // An earlier save doesn't prove that the last changes have arrived: while that bill is open and differs from the draft, the draft counts.
  const stored = found && (isKnown || isNew(typed) || !isOpen(found)) ? found : undefined
  const rest = stored && restOf(versions, stored, typed)
  // The server has all of the draft, and the user knows it, since a later action on the bill was answered: there is nothing to ask.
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
    // The question says so if the server has the bill: a user who thinks that it is unsaved would enter it again.
    content: stored ? arrivedQuestion(stored) : question,
    confirmText: '继续',
    cancelText: '新建',
    maskClick: !needsAnswer,
    // A browser's own back button closes even this question. The page then closes too, since it has nothing to show.
    dismissed: needsAnswer ? () => closePage(page) : undefined,
  })
  return { goesOn, stored, rest }
}
