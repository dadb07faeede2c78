import type { Bill } from '@/api/bill'
import { askUser } from '@/common/utils/plugin'

/** Whether a document may take the place of the goods on a new bill. If it has none yet, the user isn't asked. */
export async function mayOverwrite(bill: Partial<Bill> | undefined, content = '原选定商品会被覆盖，是否继续？'): Promise<boolean> {
  return !bill?.billDetail?.length || askUser({ title: '提示', content })
}
