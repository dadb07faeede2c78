import { onShow } from '@dcloudio/uni-app'
import { navigateTo } from '@/common/utils/navigation'
import { storage } from '@/common/utils/storage'

/** Opens a page that leaves its answer in the storage, and takes that once. What an earlier run left there is never taken. */
export function useHandedBack<Answer>(storageKey: string, take: (answer: Answer) => void) {
  let isWaiting = false

  onShow(() => {
    const answer = isWaiting ? storage.get<Answer>(storageKey) : undefined
    if (!answer)
      return
    isWaiting = false
    storage.remove(storageKey)
    take(answer)
  })

  return (url: string) => {
    storage.remove(storageKey)
    isWaiting = true
    return navigateTo(url)
  }
}
