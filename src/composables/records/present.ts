import { showMessage } from '@/common/utils/plugin'

/** For an answer that a page can't do without. An empty one counts as a refusal: the user gets a message, and the promise rejects. */
export function present<T>(answer: T | null | undefined): Promise<T> {
  if (answer)
    return Promise.resolve(answer)
  const refusal = { success: false, message: '未获取到数据，请稍后重试' }
  showMessage({ ...refusal, answer: refusal })
  return Promise.reject(refusal)
}
