import { ref } from 'vue'
import { hideLoading, loading } from '@/common/utils/index'
import { dropLateTaps } from './doubleTap'

/** Steps under a loading mask. Whoever leaves the page in the middle of one would never see how it ends. */
export function useMask() {
  const isBusy = ref(false)

  async function withMask<Result>(title: string, step: () => Promise<Result>): Promise<Result> {
    isBusy.value = true
    loading(title)
    try {
      return await step()
    }
    finally {
      isBusy.value = false
      hideLoading()
      dropLateTaps()
    }
  }

  return { isBusy, withMask }
}
