import { showMessage } from '@/common/utils/plugin'

/** For an answer that a page can't do without: an empty one is shown, and fails, as a refusal does. */
export function present<T>(answer: T | null | undefined): Promise<T> {
  if (answer)
    return Promise.resolve(answer)
  const refusal = { success: false, message: '未获取到数据，请稍后重试' }
  showMessage({ ...refusal, answer: refusal })
  return Promise.reject(refusal)
}
