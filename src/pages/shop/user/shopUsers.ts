import type { MallReply, ShopUser } from '@/api/shopUser'
import { batchReviewUserInfo, getUserInfoList } from '@/api/shopUser'
import { getTenantId } from '@/common/utils/auth'
import { escapeHtml } from '@/common/utils/html'
import { askUser } from '@/common/utils/plugin'
import { present } from '@/composables/records/present'

export const STATE = { ENABLED: '0', DISABLED: '1', WAITING: '2' }

/** Tells the list that a user has been saved. */
export const LIST_REFRESH = 'shopUserListRefresh'

export const isIn = ({ state }: Pick<ShopUser, 'state'>, wanted: string) => String(state) === wanted
export const isWaiting = (user: Pick<ShopUser, 'state'>) => isIn(user, STATE.WAITING)

export const isAccepted = ({ Status }: MallReply) => String(Status) === '1'

/** One user, for the calls that take several. */
export const only = ({ id }: ShopUser) => ({ UID: [id], tenantId: getTenantId() ?? '' })

export function confirmReview({ UName, Nick }: ShopUser): Promise<boolean> {
  return askUser({ title: '提示', content: escapeHtml(`是否确认审核用户:${UName || Nick || ''}？`), maskClick: false })
}

/** How it went, and in which words the user is told. */
export interface Outcome {
  isDone: boolean
  text: string
}

/** What the shop has of him. No request reads a single user: he is searched by his phone, or among all. */
export async function findUser({ id, Phone }: Pick<ShopUser, 'id' | 'Phone'>): Promise<ShopUser | undefined> {
  const reply = await getUserInfoList({ tenantId: getTenantId() ?? '', search: Phone, states: Object.values(STATE), pagesize: 9999, pagenum: 1 })
  return isAccepted(reply) ? reply.Data.rows?.find(user => user.id === id) : undefined
}

/** Reads a user who is known from a list. His phone may have changed since, so he is also searched without it. */
export async function readUser({ id, Phone }: Pick<ShopUser, 'id' | 'Phone'>): Promise<ShopUser> {
  return await findUser({ id, Phone }) ?? findUser({ id, Phone: '' }).then(present)
}

export const isReviewed = (stored?: ShopUser) => Boolean(stored && !isWaiting(stored))

export const REVIEWED: Outcome = { isDone: true, text: '审核成功' }

export async function review(user: ShopUser): Promise<Outcome> {
  const reply = await batchReviewUserInfo(only(user))
  const isDone = isAccepted(reply)
  return { isDone, text: reply.Message || (isDone ? REVIEWED.text : '审核失败') }
}
