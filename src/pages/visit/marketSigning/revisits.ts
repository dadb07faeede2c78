import { REVISIT_STATE } from '@/api/activityVisit'

/** Told when the photos of a revisit have been saved, or may have been. */
export const REVISIT_DONE = 'updateVisitMarketSigning'

const EARLIEST_FIRST = { column: 'bmavr.begin_date', asc: true }

/** Only a revisit that is due or done has photos to take or to show. */
export const REVISIT_TABS = [
  { text: '计划中', label: REVISIT_STATE.PLANNED, order: EARLIEST_FIRST, opens: false },
  { text: '待回访', label: REVISIT_STATE.DUE, order: EARLIEST_FIRST, opens: true },
  { text: '已回访', label: REVISIT_STATE.DONE, order: { column: 'bmave.visit_date', asc: false }, opens: true },
  { text: '未回访', label: REVISIT_STATE.MISSED, order: EARLIEST_FIRST, opens: false },
]
