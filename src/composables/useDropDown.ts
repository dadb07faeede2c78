import type { InjectionKey, Ref } from 'vue'
import { onHide, onShow } from '@dcloudio/uni-app'
import { computed, inject, onBeforeUnmount, provide, ref, shallowReactive, watch } from 'vue'
import { holdScroll } from '@/platform/page-scroll'
import { ownPage } from './ownPage'

const DROP_DOWNS: InjectionKey<Set<Readonly<Ref<boolean>>>> = Symbol('drop-downs')

/** Above every bar of a page, below every popup. */
const RAISED_LAYER = 1000

/**
 * The `z-index` for a bar from which something can drop down: while that is open the whole bar rises, since
 * nothing in it can rise above the bar's own layer. Otherwise it is '': a phone would send `undefined` to the
 * page with every change of the bar.
 */
export function useRaisedLayer(): Readonly<Ref<number | ''>> {
  const dropDowns = shallowReactive(new Set<Readonly<Ref<boolean>>>())
  provide(DROP_DOWNS, dropDowns)
  return computed(() => [...dropDowns].some(isOpen => isOpen.value) ? RAISED_LAYER : '')
}

/** While something has dropped down, the bar that holds it lies above the page's other bars. */
export function raiseBarWhile(isOpen: Readonly<Ref<boolean>>): void {
  const dropDowns = inject(DROP_DOWNS, undefined)
  dropDowns?.add(isOpen)
  onBeforeUnmount(() => dropDowns?.delete(isOpen))
}

/** The page doesn't scroll while something has dropped down over it. */
export function restPageWhile(isOpen: Readonly<Ref<boolean>>): void {
  const page = ownPage()
  const isShown = ref(true)
  const isHeld = computed(() => isOpen.value && isShown.value)
  onShow(() => isShown.value = true)
  onHide(() => isShown.value = false)
  watch(isHeld, held => holdScroll(page, held), { flush: 'sync' })
  onBeforeUnmount(() => isHeld.value && holdScroll(page, false))
}
