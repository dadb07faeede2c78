import { computed, onBeforeUnmount, ref } from 'vue'
import { setCanNavigateBack } from '@/common/utils/index'
import { hear } from '@/common/utils/news'
import { storage } from '@/common/utils/storage'
import { holdTaps } from '@/common/utils/taps'
import { ownPage } from './ownPage'

interface Overlay {
  page: unknown
  depth: number
  back?: () => void
}

/** Every open overlay of the app, the topmost last. */
const opened: Overlay[] = []

const BASE_LAYER = 1000

function coveringPage() {
  const page = getCurrentPages().at(-1)
  return opened.filter(overlay => overlay.page === page)
}

/** Whether a popup or another page lies over that page: the user may be typing there. */
export function isCovered(page: unknown): boolean {
  return getCurrentPages().at(-1) !== page || coveringPage().length > 0
}

/** An overlay that stays open on a page below must not hold back presses on the pages above it. */
export function holdBackWhileCovered(): void {
  if (opened.length)
    setCanNavigateBack(!coveringPage().length)
}

/** Whether a back press belongs to the page, and not to an overlay. */
export function isBackFree(): boolean {
  // Another tab of the browser has written the flag, and knows nothing of the overlays here.
  if (storage.isOverwritten('canGoBack'))
    setCanNavigateBack(!coveringPage().length)
  return storage.get('canGoBack') === true
}

hear('onBackPress', () => coveringPage().at(-1)?.back?.())

/**
 * State of something that covers the page: while it is open, back presses reach the topmost
 * overlay alone. Without `back` the overlay just keeps the page where it is.
 */
export function useOverlay(back?: () => void) {
  const overlay: Overlay = { page: ownPage(), depth: 0, back }
  const isOpen = ref(false)
  /** Stays after closing, so that what fades out keeps its layer. */
  const depth = ref(0)

  function open() {
    if (isOpen.value)
      return
    holdTaps()
    overlay.depth = (opened.at(-1)?.depth ?? 0) + 1
    opened.push(overlay)
    depth.value = overlay.depth
    isOpen.value = true
    setCanNavigateBack(!coveringPage().length)
  }

  function close() {
    if (!isOpen.value)
      return
    holdTaps()
    opened.splice(opened.indexOf(overlay), 1)
    isOpen.value = false
    setCanNavigateBack(!coveringPage().length)
  }

  onBeforeUnmount(close)

  return { isOpen, zIndex: computed(() => BASE_LAYER + depth.value), open, close }
}
