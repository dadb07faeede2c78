/** Where a bill is looked at or changed. */
export interface Place {
  page: 'add' | 'detail' | 'edit'
  /** The bill has been entered just before. */
  isAdd?: boolean
}
