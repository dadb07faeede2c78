import type { TrackPoint, TrackQuery } from '@/api/track'
import { shallowRef } from 'vue'
import { getStaffListWithMap, TRACK_KIND } from '@/api/track'
import { getYearMonthDate } from '@/common/utils/timer'
import { useLatest } from '@/composables/useLatest'
import { useMask } from '@/composables/useMask'

export const SELECT_STAFF = '/pages/visit/map/staffMap/selectStaff'

/** One employee's track of one day. If another track can't be loaded, `query` goes back to that of the track on the page. */
export function useTrack() {
  const { ask, loading, loaded, emptyCode } = useLatest()
  const { withMask } = useMask()

  const query = shallowRef<TrackQuery>({ date: getYearMonthDate(), employeeId: '', trackKind: TRACK_KIND.VISITS })
  const shown = shallowRef<{ query: TrackQuery, points: TrackPoint[] }>()

  function change(changed: Partial<TrackQuery> = {}) {
    query.value = { ...query.value, ...changed }
  }

  /** Tells whether the track has come. */
  async function load(changed?: Partial<TrackQuery>): Promise<boolean> {
    change(changed)
    const asked = query.value
    const take = (points: TrackPoint[] | null) => shown.value = { query: asked, points: points ?? [] }
    const isAnswered = await withMask(() => ask(() => getStaffListWithMap(asked), take), 'loading')
    if (!isAnswered && !loading.value)
      change(shown.value?.query)
    return isAnswered
  }

  return { query, shown, loaded, emptyCode, change, load }
}
