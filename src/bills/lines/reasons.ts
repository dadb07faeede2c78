import type { Line } from '@/api/bill'
import type { HandOver } from '@/composables/useHandOver'

/** Lines on their way to the page where their return reasons are completed, and the event that brings them back. */
export const COMPLETE_REASON_GOODS_LIST = '_complete_reason_goods_list_'
export const COMPLETE_REASON_CALLBACK = 'event_complete_reason_callback'
const COMPLETE_REASON_PAGE = '/pages/components/reason-complete/reason-complete'

export const COMPLETE_REASONS: HandOver<Line[]> = { page: COMPLETE_REASON_PAGE, key: COMPLETE_REASON_GOODS_LIST, event: COMPLETE_REASON_CALLBACK }
