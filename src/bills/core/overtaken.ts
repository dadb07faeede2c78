import type { Standing } from './actions'
import type { BillCat } from '@/common/config/bills'
import { askUser } from '@/common/utils/plugin'
import { getStateByCode } from './actions'

interface Overtaken<B> {
  cat: Pick<BillCat, 'name'>
  /** As the server has it. */
  stored: B & Standing
  /** That is what the page shows, too. */
  asShown: boolean
  /** What the user has added since, in words such as "3种商品"; nothing when there is none of it. */
  added?: string
  /** Makes what was added a new bill, on the page or elsewhere. Answers whether it could. */
  goOn?: () => Promise<boolean>
  /** Leads to the bill as it is stored. */
  show: () => void
}

/**
 * The first try has arrived, and the bill can't be changed any more. The user is told what is booked,
 * and nothing that he has added since goes before he says so. Answers whether he knows.
 */
export async function tellOvertaken<B>({ cat, stored, asShown, added, goOn, show }: Overtaken<B>): Promise<boolean> {
  const state = getStateByCode(Number(stored.billState))?.name ?? '已提交'
  const news = `您上次提交的${cat.name}${state}${asShown ? '' : '，之后的修改没有保存'}。`
  if (!added || !goOn) {
    await askUser({ title: '提示', content: news, showCancel: false, confirmText: '查看单据', maskClick: false })
    show()
    return true
  }
  const goesOn = await askUser({
    title: '提示',
    content: `${news}是否将之后添加的${added}录入新的${cat.name}？`,
    confirmText: '继续录入',
    cancelText: '查看单据',
    maskClick: false,
  })
  if (goesOn)
    return goOn()
  show()
  return true
}
