/** Where a bill is looked at or changed. */
export interface Place {
  /** "door": by a driver who delivers it. */
  page: 'add' | 'detail' | 'edit' | 'door'
  /** The bill has been entered just before. */
  isAdd?: boolean
  /** Its goods have left with the car. */
  isDelivered?: boolean
}
