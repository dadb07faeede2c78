import type { AuditTrail, MoneyBill } from '@/api/moneyModel'
import { STATES } from '../../core/actions'

const { IN_AUDIT, AUDITED, VALID, WRITEOFF, WOBILL, INVALID } = STATES

type Step = keyof AuditTrail extends `${infer Name}${'Name' | 'Time'}` ? Name : never

/** A step without states is shown for every bill. */
const STEPS: [step: Step, word: string, states?: { code: number }[]][] = [
  ['create', '创建'],
  ['update', '修改'],
  ['valid', '生效', [VALID, WRITEOFF, WOBILL]],
  ['red', '红冲', [WRITEOFF, WOBILL]],
  ['cancel', '作废', [INVALID]],
  ['examine', '审批', [AUDITED]],
  ['commit', '提交审批', [IN_AUDIT, AUDITED]],
]

/** Who has brought a bill into its state, and when. */
export function auditLines(bill: MoneyBill): [who: string, when: string][] {
  return STEPS
    .filter(([, , states]) => states?.some(({ code }) => code === Number(bill.billState)) ?? true)
    .map(([step, word]) => [`${word}人：${bill[`${step}Name`] ?? ''}`, `${word}时间：${bill[`${step}Time`] ?? ''}`])
}
