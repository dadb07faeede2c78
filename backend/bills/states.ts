export const SAVED = 0
export const EFFECTIVE = 3
/** Was effective, and is cancelled out by another bill, which is in the state REVERSAL. */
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
