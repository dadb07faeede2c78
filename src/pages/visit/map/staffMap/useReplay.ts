import type { Ref } from 'vue'
import type { Point } from '@/platform/map/types'
import { onBeforeUnmount, shallowRef, watch } from 'vue'
import { pointAlong } from '@/platform/map/geometry'

const DURATION = 70_000
/** In ms. No shorter, since each step is a message to the phone's map. */
const STEP = 100

/** Moves `place` along a track, in the same time however long the track is. Another track ends the replay. */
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
