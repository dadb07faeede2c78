import type { GrantKey } from '../core/permissions'
import type { ActedBill } from './useActing'
import { computed, ref, shallowRef } from 'vue'
import { quietly } from '@/common/utils/request'
import { getPageOperPerm } from '../core/permissions'

interface SavedBillSource<B> {
  /** Nothing when the server has no such bill. */
  fetch: () => Promise<B | null | undefined>
  /** The screen whose grants count on this page. */
  grants: () => GrantKey
  /** Hears of a bill before it takes the place of the current one. */
  taken?: (bill: B | undefined, before: B | undefined) => void
}

/** A stored bill of any type, and what the user may do with it. */
export function useSavedBill<B extends ActedBill>({ fetch, grants, taken }: SavedBillSource<B>) {
  const bill = shallowRef<B>()
  const isLoading = ref(true)

  /** Goes up with each request and each new version of the bill: answers to earlier requests are out of date then. */
  let version = 0

  function take(next?: B) {
    version++
    taken?.(next, bill.value)
    bill.value = next
  }

  async function read(isOutdated: boolean) {
    isLoading.value = true
    const asked = ++version
    try {
      const loaded = await fetch()
      if (asked === version)
        take(loaded ?? undefined)
    }
    catch (failure) {
      // The request layer has shown the failure.
      console.warn('bill', failure)
      if (isOutdated && asked === version)
        take()
    }
    finally {
      isLoading.value = false
    }
  }

  /** After a failure, what was loaded before stays. */
  const load = () => read(false)

  /** After a change. If the bill can't be read, the old version goes: its buttons would offer again what has been done. */
  const renew = () => read(true)

  /** After a refusal: somebody else may have acted on the bill. A failure here shows no message, as the user has one to read already. */
  async function recheck() {
    const asked = ++version
    const loaded = await quietly(fetch).catch(failure => console.warn('bill', failure))
    if (loaded && asked === version)
      take(loaded)
  }

  const permissions = computed(() => getPageOperPerm(bill.value?.tblActions, grants()))

  return { bill, isLoading, permissions, load, renew, recheck, take }
}
