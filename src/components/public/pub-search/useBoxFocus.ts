import { computed, nextTick, ref, watch } from 'vue'
import { storage, storageKeyConstant } from '@/common/utils/storage'
import { ownPage, useIsInFront } from '@/composables/ownPage'
import { SCANNED_OVER_KEYBOARD, useDigitalKeyboard } from '@/composables/pageKeyboard'
import { useNews } from '@/composables/useNews'
import { hearsHardwareKeys } from '@/platform/keyboard'
import { keepBoxReady, takeKeys } from '@/platform/scanner-typing'

const isHandheldScanner = () => Boolean(storage.get(storageKeyConstant.PDA_SETTING, false, false))

/** The focus of a search box. A handheld scanner types its codes: a box that awaits them has the focus unless another text field is tapped. */
export function useBoxFocus(isFocusedAtFirst: () => boolean, takeCode: (code: string) => void) {
  const page = ownPage()
  const isInFront = useIsInFront()

  const focused = ref(isFocusedAtFirst())
  watch(isFocusedAtFirst, focus => focused.value = focus)
  let hasFocus = false

  /** The scanner types into the box; the soft keyboard comes up once the user taps it. */
  const keyboardDown = ref(focused.value && isHandheldScanner())

  /** On a handheld scanner: codes are for this box, which has the focus unless another field needs it. */
  const awaitsCodes = ref(false)
  let isForCodes = false

  /** The search key takes the focus away, but `focused` stays true: so it is switched off first. */
  async function takeFocus() {
    focused.value = false
    await nextTick()
    focused.value = true
  }

  function awaitCodes() {
    isForCodes = true
    if (!isHandheldScanner())
      return
    awaitsCodes.value = true
    keepBoxReady(page)
    // A code that is coming in just now would be cut in two.
    if (!isInFront() || (hasFocus && keyboardDown.value))
      return
    keyboardDown.value = true
    takeKeys(page)
    takeFocus()
  }

  function returnFocus() {
    hasFocus = false
    if (awaitsCodes.value)
      awaitCodes()
  }

  useNews('onPageShow', returnFocus)

  const numberKeyboard = useDigitalKeyboard()
  const isNumberTyped = computed(() => Boolean(numberKeyboard?.servedInput.value))
  watch(isNumberTyped, isTyped => !isTyped && hearsHardwareKeys() && returnFocus())
  useNews(SCANNED_OVER_KEYBOARD, (code: string) => isForCodes && isInFront() && takeCode(code))

  return {
    focused,
    keyboardDown,
    awaitsCodes,
    /** Whether scanned codes reach the box only while it has the focus. The number keyboard, while it is up, passes them on by itself. */
    isIdle: computed(() => awaitsCodes.value && !isNumberTyped.value),
    awaitCodes,
    /** Ready for the next text; on a scanner, `hidesKeyboard` leaves the soft keyboard down. */
    takeFocus(hidesKeyboard: boolean) {
      keyboardDown.value = hidesKeyboard && isHandheldScanner()
      takeFocus()
    },
    tapped: () => keyboardDown.value = false,
    entered: () => hasFocus = true,
    left() {
      hasFocus = false
      keyboardDown.value = awaitsCodes.value
    },
  }
}
