/** A button under the right end of a row. */
export interface SwipeAction {
  text: string
  /** The accent colour when left out. */
  color?: string
}
