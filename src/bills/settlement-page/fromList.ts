import type { Trade } from '../trade/types'
import { storage } from '@/common/utils/storage'
import { queryFor } from '../trade/purpose'

/** Hands a listed bill to its settlement page, and tells where that is opened. */
export async function settlementUrl({ api, names: { settlement } }: Pick<Trade, 'api' | 'names'>, id: string): Promise<string> {
  storage.set(settlement.key, await api.detailByid({ id }))
  return `${settlement.page}?${queryFor('listedBill')}`
}
