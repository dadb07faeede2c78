import type { LineCheck } from '../../line-editor/editing'
import type { Gate } from '../../trade/types'
import type { Line, Num } from '@/api/bill'
import { calc } from '@/common/utils/calc'
import { escapeHtml } from '@/common/utils/html'
import { showModal } from '@/common/utils/plugin'
import { figure } from '../../lines/calculation'
import { isRebate } from './recordTypes'

/** The rebate for `quantity`: its share of the rebate on the source document's line or, without a source, on `line` itself. */
export function rebateFor(line: Line, quantity: Num): number {
  const { rebateAmount, quantity: whole, openQuantity } = line.source ?? { ...line, openQuantity: Infinity }
  return calc(figure(rebateAmount)).times(Math.min(figure(quantity), openQuantity)).div(figure(whole, 1)).to2()
}

function amountObjection({ rebateAmount, unitQuantity, unitAmount }: Line): string {
  const rebate = figure(rebateAmount)
  const isComing = figure(unitQuantity) > 0
  if (!rebate)
    return '请输入以货抵返利金额'
  if (isComing !== (rebate > 0))
    return `以货抵返利只能输入${isComing ? '正数' : '负数'}`
  return (isComing ? rebate > figure(unitAmount) : rebate < figure(unitAmount)) ? '以货抵返利不能大于金额' : ''
}

/** The line editor's checks of a rebate, by field. */
export const rebateChecks = {
  rebateAmount: line => isRebate(line) ? amountObjection(line) : '',
  belongToMonth: line => isRebate(line) && !line.belongToMonth ? '请选择归属年月' : '',
  incomeExpenditureCode: line => isRebate(line) && !line.incomeExpenditureCode ? '请选择收支项' : '',
} satisfies Record<string, LineCheck>

function questionAbout({ name, rebateAmount, belongToMonth, incomeExpenditureCode }: Line) {
  const goods = escapeHtml(name)
  if (!figure(rebateAmount))
    return { content: `请输入${goods}的以货抵返利金额，是否立即去录入？`, confirmText: '去录入' }
  if (!belongToMonth)
    return { content: `请选择${goods}的归属月，是否立即去选择？`, confirmText: '去选择' }
  if (!incomeExpenditureCode)
    return { content: `请选择${goods}的收支项，是否立即去选择？`, confirmText: '去选择' }
}

/** While goods are chosen, a line can only be marked as a rebate. If its amount, month or item is missing, offers to open the line's editor. */
export const hasRebates: Gate = ({ bill, openLine }) => {
  const line = bill.billDetail.find(line => isRebate(line) && questionAbout(line))
  if (line)
    showModal({ title: '提示', ...questionAbout(line), success: ({ confirm }) => confirm && openLine(line) })
  return !line
}
