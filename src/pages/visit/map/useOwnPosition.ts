import type { Point } from '@/platform/map/types'
import { shallowRef } from 'vue'
import { checkLocationPermission, getLocation } from '@/common/utils/location'
import { toast } from '@/common/utils/toast'
import { useIsInFront } from '@/composables/ownPage'
import { useArrival } from '@/composables/useArrival'
import { useWayOut } from '@/composables/useWayOut'
import { pointOf } from '@/platform/map/geometry'

/**
 * Where the user stands, which every map begins with. It is asked for whenever he comes to the page,
 * until it is known. Without the right to ask, the page closes.
 */
export function useOwnPosition(onFix: (own: Point) => void) {
  const { giveUp, isClosed } = useWayOut()
  const isInFront = useIsInFront()
  const own = shallowRef<Point>()

  async function find() {
    if (!await checkLocationPermission().catch(() => false))
      return giveUp()
    const point = pointOf(await getLocation(true) || {})
    if (!point && isInFront())
      toast('当前定位失败~')
    if (!point || isClosed())
      return
    own.value = point
    onFix(point)
  }

  /** The search under way. Android hides the page while it asks for the right, and shows it again: that must not begin a second search. */
  let finding: Promise<void> | undefined
  const locate = () => finding ??= find().finally(() => finding = undefined)

  useArrival(() => own.value || locate())

  return { own, locate }
}
