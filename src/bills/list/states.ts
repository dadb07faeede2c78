import { getStateByCode, STATES } from '../core/actions'

/** How a list marks the state of a bill. */
export interface StateLook {
  text: string
  color: string
  /** Nothing more will happen to it. */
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

/** As a filter offers it. */
export const stateOption = ({ code, name }: { code: number, name: string }) => ({ id: String(code), name })

/** Any state of any bill. */
export function stateLook(billState: number): StateLook | undefined {
  const state = getStateByCode(billState)
  return LOOKS[billState] ?? (state && { text: state.name, color: state.borderColor })
}

/** Marks a trade bill by its state; once it is in effect, by how far it is settled. */
export function settledLook({ billState, billSettleMode = -1 }: { billState: number, billSettleMode?: number }): StateLook | undefined {
  return billState === STATES.VALID.code ? SETTLED[billSettleMode] : LOOKS[billState]
}
