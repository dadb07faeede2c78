import type { Trade } from './types'
import type { Bill } from '@/api/bill'
import { printBill } from '../core/print'

export function printTrade({ cat, printCat }: Pick<Trade, 'cat' | 'printCat'>, bill: Bill): Promise<void> {
  return printBill(cat, bill, printCat?.(bill))
}
