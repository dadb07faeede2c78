import type { Page } from '@/common/utils/request'
import type { PageNumber } from '@/composables/usePagedList'

/** For lists whose answers tell no total: after a full page there may be another. */
export function untilShortPage<Row>(answer: { records?: Row[] } | null, { current, size }: PageNumber): Page<Row> {
  const records = answer?.records ?? []
  const total = (current - 1) * size + records.length + (records.length < size ? 0 : 1)
  return { records, total, pages: Math.ceil(total / size) }
}
