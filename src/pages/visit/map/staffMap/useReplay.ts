import type { Ref } from 'vue'
import type { Point } from '@/platform/map/types'
import { onBeforeUnmount, shallowRef, watch } from 'vue'
import { pointAlong } from '@/platform/map/geometry'

const DURATION = 70_000
/** Each step is a message to a phone's map. */
const STEP = 100

/** Goes along a track, always in the same time. Another track ends it. */
export function useReplay(track: Ref<Point[]>) {
  /** Nothing before the replay has begun. */
  const place = shallowRef<Point>()
  let timer: ReturnType<typeof setInterval> | undefined

  function stop() {
    clearInterval(timer)
    place.value = undefined
  }

  function replay() {
    stop()
    if (!track.value.length)
      return
    const start = Date.now()
    timer = setInterval(() => {
      const share = Math.min((Date.now() - start) / DURATION, 1)
      place.value = pointAlong(track.value, share)
      if (share === 1)
        clearInterval(timer)
    }, STEP)
  }

  watch(track, stop)
  onBeforeUnmount(stop)

  return { place, replay }
}
