import type { Line } from '@/api/bill'
import { canOpen, navigateTo } from '@/common/utils/navigation'

const RECORD = '/pages/good/detail/detail'

/** Shows the record of a line's goods, without its actions. */
export function openGoodsRecord({ goodsId }: Pick<Line, 'goodsId'>): void {
  if (canOpen(RECORD))
    navigateTo(`${RECORD}?id=${goodsId}&view=true`)
}
