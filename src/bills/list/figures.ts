import type { StateTotals } from '@/api/bill'

export type Figure = [label: string, figure: string]

/** Bills in the other states have no amount that counts. */
const WITH_AMOUNT = ['已保存', '已审核', '已生效']
const NUMBER_ONLY = ['已作废', '已红冲', '红冲单']

/** A row for each state whose amounts count, and one for the numbers of the rest. */
export function stateFigures(states?: StateTotals[] | null): Figure[][] {
  const named = (names: string[]) => (states ?? []).filter(({ billStateName }) => names.includes(billStateName))
  const count = ({ billStateName, billStateCount }: StateTotals): Figure => [billStateName, `${billStateCount}笔`]
  return [
    ...named(WITH_AMOUNT).map((state): Figure[] => [count(state), ['单据金额', `¥${state.billStateAmount || 0}`], ['退款金额', `¥${state.billStateReturnAmount || 0}`]]),
    named(NUMBER_ONLY).map(count),
  ].filter(({ length }) => length)
}
