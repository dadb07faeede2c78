import { onBeforeUnmount } from 'vue'

/** Hears an event of the app for as long as the component stands. */
export function useAppEvent(event: string, listener: Parameters<typeof uni.$on>[1]): void {
  uni.$on(event, listener)
  onBeforeUnmount(() => uni.$off(event, listener))
}
