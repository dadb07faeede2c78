/** Why a page has nothing to show, for `pub-page` and `pub-empty`, which know further codes. */
export const EMPTY = {
  /** The server says so. */
  noRecords: 0,
  noRight: 3,
  /** Nobody knows: the question got no answer, or was refused. */
  failed: 14,
  /** There may be records, but none under the filter. */
  narrowed: 15,
} as const
