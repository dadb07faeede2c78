import type { Line } from '@/api/bill'
import type { HandOver } from '@/composables/useHandOver'

/** Completes the return reasons of the lines. */
export const COMPLETE_REASONS: HandOver<Line[]> = {
  page: '/pages/components/reason-complete/reason-complete',
  key: '_complete_reason_goods_list_',
  event: 'event_complete_reason_callback',
}
