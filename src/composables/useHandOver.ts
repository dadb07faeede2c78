import { onHide, onShow } from '@dcloudio/uni-app'
import { cloneDeep, mapValues } from 'es-toolkit'
import { onBeforeUnmount } from 'vue'
import { toPairParams } from '@/common/utils/index'
import { navigateTo } from '@/common/utils/navigation'
import { storage } from '@/common/utils/storage'
import { ownPage } from './ownPage'

/**
 * A page that answers whoever opens it: what goes `In`, what comes back `Out`, and how the two pages
 * pass it on, which is nobody else's business.
 */
export interface AnsweringPage<In = void, Out = void> {
  page: string
  /** The storage key under which the opened page finds what it is given. Without a key, that is in the page's address. */
  key?: string
  /** Carries the answer. */
  event?: string
  /** Only the opener can hear that event. */
  isPrivate?: boolean
  /** In place of an event: the storage key under which the opener finds the answer when it shows again. */
  answerKey?: string
  /** The event of a filter page on which the user has emptied the filter. That counts even if he then just goes back. */
  cleared?: string
  /** The page answers at each change, and not only once. */
  isLive?: boolean
  /** Never set: it only ties the two types to the names. */
  types?: { given: In, answer: Out }
}

/** The usual answering page, such as a full filter or an editor. */
export interface HandOver<In, Out = In> extends AnsweringPage<In, Out> {
  key: string
  event: string
}

/** A record stands in an address as JSON. */
function queryOf(fields: object): string {
  return toPairParams(mapValues(fields as Record<string, unknown>, value =>
    encodeURIComponent(typeof value === 'object' ? JSON.stringify(value) : String(value))))
}

/**
 * The opener's end. It only hears the page that it has opened itself: pages that others have opened answer
 * under the same names.
 *
 *     const openFilter = useHandOver(FILTER, chosen => search(chosen))
 *     openFilter(filter.value)
 */
export function useHandOver<In, Out>(opened: AnsweringPage<In, Out>, take: (answer: Out) => void, onCleared?: () => void) {
  const { page, key, event, isPrivate, answerKey, cleared, isLive = false } = opened
  let isWaiting = false
  let isBack = false
  let isGiven = false

  function answered(answer: Out) {
    if (!isWaiting)
      return
    isWaiting = isLive
    take(answer)
  }

  const events = {
    ...event && { [event]: answered },
    ...cleared && { [cleared]: () => isWaiting && onCleared?.() },
  }
  const heard = isPrivate ? [] : Object.entries(events)
  heard.forEach(([name, listener]) => uni.$on(name, listener))

  onShow(() => {
    isBack = true
    const answer = answerKey && isWaiting && storage.get<Out>(answerKey)
    if (!answer)
      return
    storage.remove(answerKey!)
    answered(answer)
  })
  // An answer counts until this page is hidden again: some pages answer a moment after they have closed.
  onHide(() => isWaiting &&= !isBack)
  onBeforeUnmount(() => {
    isWaiting = false
    heard.forEach(([name, listener]) => uni.$off(name, listener))
    if (key && isGiven)
      storage.remove(key)
  })

  /** Opens the page, and tells whether that worked. `query` goes into its address; without a `key`, `given` goes there instead. */
  return async (given: In, query?: string): Promise<boolean> => {
    isWaiting = true
    isBack = false
    // An older answer that nobody has taken would pass for the new one.
    if (answerKey)
      storage.remove(answerKey)
    if (key) {
      storage.set(key, given)
      isGiven = true
    }
    const address = key ? query : queryOf(given ?? {})
    let isOpened = true
    await navigateTo(address ? `${page}?${address}` : page, { ...isPrivate && { events }, fail: () => isOpened = false })
    return isOpened
  }
}

interface OpenedPage {
  getOpenerEventChannel: () => { emit: (event: string, ...values: unknown[]) => void }
}

/** The opened page's end. An answer doesn't close the page: `pub-filter-multiple` does that, and an editor takes its way out. */
export function useHandedOver<In, Out>(opened: AnsweringPage<In, Out>) {
  const { key, event, isPrivate, cleared } = opened
  // Taken while the page opens: in a browser it is lost once this page has opened another one.
  const channel = isPrivate && (ownPage() as unknown as OpenedPage).getOpenerEventChannel()

  return {
    /** A copy of its own; nothing when the page was opened by its address. */
    get given() {
      return key ? storage.get<In>(key) : undefined
    },
    answer: (answer: Out) => channel ? channel.emit(event!, cloneDeep(answer)) : giveAnswer(opened, answer),
    tellCleared: () => cleared && (channel ? channel.emit(cleared) : uni.$emit(cleared)),
  }
}

/** Answers for the opened page where its `useHandedOver` isn't at hand, such as at the end of a save. */
export function giveAnswer<In, Out>({ event, answerKey }: AnsweringPage<In, Out>, answer: Out): void {
  if (answerKey)
    storage.set(answerKey, answer)
  else
    uni.$emit(event!, cloneDeep(answer))
}
