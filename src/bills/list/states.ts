import { getStateByCode, STATES } from '../core/actions'

/** How a list marks the state of a bill. */
export interface StateLook {
  text: string
  color: string
  /** A frame in place of the dot: for a bill to which nothing more will happen, say. */
  isFramed?: boolean
}

const LOOKS: Record<number, StateLook | undefined> = {
  [STATES.SAVED.code]: { text: '已保存', color: '#1A8BFF' },
  [STATES.WRITEOFF.code]: { text: '已红冲', color: '#1A8BFF', isFramed: true },
  [STATES.WOBILL.code]: { text: '红冲单', color: '#FF4D4F', isFramed: true },
  [STATES.CHECKED.code]: { text: '已审核', color: '#1ABEC4' },
  [STATES.INVALID.code]: { text: '已作废', color: '#8896B0', isFramed: true },
}

const SETTLED: Record<number, StateLook | undefined> = {
  0: { text: '未结算', color: '#FF4D4F' },
  1: { text: '部分结算', color: '#6D8DCD' },
  2: { text: '已结算', color: '#8896B0' },
}

/** A state as an option of a filter. */
export const stateOption = ({ code, name }: { code: number, name: string }) => ({ id: String(code), name })

/** Marks a bill of any type by its state alone. */
export function stateLook(billState: number): StateLook | undefined {
  const state = getStateByCode(billState)
  return LOOKS[billState] ?? (state && { text: state.name, color: state.borderColor })
}

/** Marks a trade bill by its state; once it is in effect, by how far it is settled. */
export function settledLook({ billState, billSettleMode = -1 }: { billState: number, billSettleMode?: number }): StateLook | undefined {
  return billState === STATES.VALID.code ? SETTLED[billSettleMode] : LOOKS[billState]
}
