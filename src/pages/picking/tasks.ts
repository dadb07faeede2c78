export const TASK_STATE = { UNOWNED: 1, WAITING: 2, PICKING: 3, PICKED: 4 }

export const LIST_REFRESH = 'pickingListRefresh'

/** With true, the list turns to the tasks that wait. */
export const MY_LIST_REFRESH = 'myPickingListRefresh'

/** By the type of a task, the post of those who may own it. */
export const pickingTaskTypeConfig: Record<number, { postId: string } | undefined> = {
  1: { postId: '20' },
  2: { postId: '19' },
  3: { postId: '18' },
  4: { postId: '4' },
  5: { postId: '17' },
}
