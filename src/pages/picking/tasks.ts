import type { OwnerAnswer } from '@/api/picking'
import { getTaskDetail } from '@/api/picking'
import { storedAs } from '@/composables/write'

export const TASK_STATE = { UNOWNED: 1, WAITING: 2, PICKING: 3, PICKED: 4 }

export const LIST_REFRESH = 'pickingListRefresh'

/** Announced with `true`, it turns the user's list to his waiting tasks. */
export const MY_LIST_REFRESH = 'myPickingListRefresh'

/** By the type of a task, the post of those who may own it. */
export const pickingTaskTypeConfig: Record<number, { postId: string } | undefined> = {
  1: { postId: '20' },
  2: { postId: '19' },
  3: { postId: '18' },
  4: { postId: '4' },
  5: { postId: '17' },
}

/** The `landed` of a step: finds out whether the task has reached one of these states. */
export function isInState(id: string, ...states: number[]) {
  return storedAs(() => getTaskDetail({ id }), ({ pickingTaskStatus }) => states.includes(pickingTaskStatus))
}

const GIVEN: OwnerAnswer = { success: true, code: '', message: '', result: null }

/** What the server would have answered, if these tasks have got that owner. */
export function areOwnedBy(ids: string[], employeeId: string) {
  return async (): Promise<OwnerAnswer | undefined> => {
    const tasks = await Promise.all(ids.map(id => getTaskDetail({ id })))
    return tasks.every(task => task?.seizeOrdersBy === employeeId) ? GIVEN : undefined
  }
}
