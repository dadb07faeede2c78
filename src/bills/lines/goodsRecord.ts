import type { Line } from '@/api/bill'
import { navigateTo } from '@/common/utils/navigation'

/** Shows the record of a line's goods, without its actions. */
export function openGoodsRecord({ goodsId }: Pick<Line, 'goodsId'>): void {
  navigateTo(`/pages/good/detail/detail?id=${goodsId}&view=true`)
}
