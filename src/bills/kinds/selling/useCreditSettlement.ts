import type { Settling } from '../../settlement-page/useSettlementPage'
import type { Trade } from '../../trade/types'
import type { Customer } from '@/api/customer'
import { useSettlementPage } from '../../settlement-page/useSettlementPage'
import { useCreditPeriod } from './useCreditPeriod'

/** The settlement page of a customer's bill: what isn't paid stays on account, for a period. */
export function useCreditSettlement(trade: Trade<Customer>, settling: Pick<Settling, 'form' | 'words' | 'roads'>) {
  const period = useCreditPeriod()
  const page = useSettlementPage(trade, { ...settling, opened: period.opened, gates: [period.gate], complete: period.complete })
  return { page, period }
}

export type CreditSettlement = ReturnType<typeof useCreditSettlement>
