import { computed, onBeforeUnmount, ref } from 'vue'
import { setCanNavigateBack } from '@/common/utils/index'

interface Overlay {
  page: unknown
  back?: () => void
}

/** Every open overlay of the app, the topmost last. */
const opened: Overlay[] = []

const BASE_LAYER = 1000

function pageOnTop() {
  return getCurrentPages().at(-1)
}

function coveringPage() {
  const page = pageOnTop()
  return opened.filter(overlay => overlay.page === page)
}

/** An overlay that stays open on a page below must not hold back presses on the pages above it. */
export function holdBackWhileCovered(): void {
  if (opened.length)
    setCanNavigateBack(!coveringPage().length)
}

uni.$on('onBackPress', () => coveringPage().at(-1)?.back?.())

/**
 * State of something that covers the page: while it is open, back presses reach the topmost
 * overlay alone. Without `back` the overlay just keeps the page where it is.
 */
export function useOverlay(back?: () => void) {
  const overlay: Overlay = { page: undefined, back }
  const depth = ref(0)
  const isOpen = computed(() => depth.value > 0)

  function open() {
    if (isOpen.value)
      return
    overlay.page = pageOnTop()
    opened.push(overlay)
    depth.value = opened.length
    setCanNavigateBack(false)
  }

  function close() {
    if (!isOpen.value)
      return
    opened.splice(opened.indexOf(overlay), 1)
    depth.value = 0
    setCanNavigateBack(!coveringPage().length)
  }

  onBeforeUnmount(close)

  return { isOpen, zIndex: computed(() => BASE_LAYER + depth.value), open, close }
}
