import { nextTick, ref } from 'vue'
import { checkLocationPermission } from '@/common/utils/location'
import { REPORT_REASON } from '@/common/utils/locationReport'
import { useWrite } from '@/composables/useWrite'
import { sessionTasks } from '@/store/session'
import { useUserStore } from '@/store/user'

/** Whether the user's positions are reported; the server holds the switch. */
export function useTrackReport() {
  const store = useUserStore()
  const { write } = useWrite()
  const isReported = ref(false)
  const isChanging = ref(false)

  function read() {
    isReported.value = Boolean(store.user.enableEmployeeMap)
  }

  async function change(wanted: boolean) {
    const before = isReported.value
    isReported.value = wanted
    isChanging.value = true
    try {
      // First drawn as tapped: if the permission is refused, only a change of the value turns the platform's switch off again.
      await nextTick()
      isReported.value = wanted && await checkLocationPermission(REPORT_REASON)
      if (isReported.value === before)
        return
      const status = isReported.value
      await write({
        send: () => store.updateOperatorMapSetup(status),
        repeats: true,
        // Begins the reports of positions, or ends them: whether they run is decided at each start.
        done: () => sessionTasks.forEach(task => task.start()),
        failed: read,
      })
    }
    catch (failure) {
      console.warn('track report', failure)
    }
    finally {
      isChanging.value = false
    }
  }

  return { isReported, isChanging, read, change }
}
