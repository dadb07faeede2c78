/** Why a page has nothing to show, for `pub-page` and `pub-empty`, which know further codes. */
export const EMPTY = {
  /** The server has answered that there are none. */
  noRecords: 0,
  noRight: 3,
  /** The request got no answer, or was refused: there may be records or not. */
  failed: 14,
  /** There may be records, but none under the filter. */
  narrowed: 15,
} as const
