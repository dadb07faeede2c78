import type { Line } from '@/api/bill'
import type { TradePage } from '@/bills/trade/types'
import { getBatchId } from '@/api/common'
import { escapeHtml } from '@/common/utils/html'
import { askUser } from '@/common/utils/plugin'
import { useMask } from '@/composables/useMask'
import { lacksBatch, reverseGoods, wholeReturnOf } from './reversal'

/** Takes back what the customer refuses. The bill stays as it is until the server has given ids for the new lines. */
export function useRefusals(page: Pick<TradePage, 'bill' | 'setLines' | 'openLine'>) {
  const { isBusy, attempt } = useMask()

  async function newIds(count: number) {
    const ids = isBusy.value ? undefined : await attempt(() => getBatchId(count))
    return ids && ids.length >= count ? ids : undefined
  }

  /** The line joins the bill once its editor confirms it. */
  async function refuse(line: Line) {
    if (lacksBatch(line))
      return uni.showToast({ title: `商品【${line.name}】批次库存为空，无法操作退货`, icon: 'none', duration: 2000 })
    const ids = await newIds(1)
    if (ids)
      page.openLine(reverseGoods(line, ids[0]))
  }

  async function refuseAll() {
    const { delivered, blocked, reversible } = wholeReturnOf(page.bill.billDetail)
    const content = `${escapeHtml(blocked.join('，'))}因批次库存为空无法生成退货行，是否确认？`
    if ((blocked.length && !await askUser({ title: '提示', content })) || !reversible.length)
      return
    const ids = await newIds(reversible.length)
    if (ids)
      page.setLines(delivered.flatMap(line => reversible.includes(line) ? [line, reverseGoods(line, ids[reversible.indexOf(line)])] : line))
  }

  return { refuse, refuseAll }
}
