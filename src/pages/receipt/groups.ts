import type { WriteoffRow } from '@/api/moneyModel'
import type { Group } from '@/bills/kinds/money/receipt/writeoffs'
import { groupOf, typeObj } from '@/bills/kinds/money/receipt/writeoffs'

export function groupTag(group: Group) {
  return { text: typeObj[group], color: group === 'market' ? '#FAAD14' : '#1A8BFF' }
}

/** Market expenses aren't received: they are set off. */
export function amountWords(row?: WriteoffRow) {
  return row && groupOf(row) === 'market' ? { open: '可冲抵金额', amount: '本次冲抵' } : { open: '可收金额', amount: '本次收款' }
}
