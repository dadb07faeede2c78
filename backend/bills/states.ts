export const SAVED = 0
export const EFFECTIVE = 3
/** Taken back after it was effective, by a bill of the next state that counts against it. */
export const REVERSED = 4
export const REVERSAL = 5
export const APPROVED = 6
export const CANCELLED = 10
export const DRAFT = 11

/** A reversed bill and its reversal both count, and cancel out. */
export const USUAL_STATES = {
  [DRAFT]: 'idle',
  [SAVED]: 'holds',
  [APPROVED]: 'holds',
  [EFFECTIVE]: 'counts',
  [REVERSED]: 'counts',
  [REVERSAL]: 'counts',
  [CANCELLED]: 'idle',
} as const
