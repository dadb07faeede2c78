import type { Trade } from '../trade/types'
import type { GoodsLine, LineSettings } from './editing'
import type { Bill } from '@/api/bill'
import { onShow } from '@dcloudio/uni-app'
import { computed, shallowRef } from 'vue'
import { navigateTo } from '@/common/utils/navigation'
import { storage } from '@/common/utils/storage'
import { useWayOut } from '@/composables/useWayOut'
import { useUserStore } from '@/store/user'
import { openGoodsRecord } from '../lines/goodsRecord'
import { getLineSetup } from './lineSetup'

const HISTORY = '/pages/components/historyPrice/index'

/** A line of a saved bill brings its party along. */
type OpenedLine = GoodsLine & Pick<Bill, 'customerId' | 'customerName'>

/** The goods line that a page was opened with, and what the editor and the view of a line have in common. */
export function useOpenedLine({ names, party }: Trade, settings: LineSettings) {
  const { giveUp } = useWayOut()
  const user = useUserStore()
  const goods = shallowRef<OpenedLine>()
  const setup = shallowRef(getLineSetup(settings.key))
  onShow(() => {
    setup.value = getLineSetup(settings.key)
  })

  /** Reads the line that the previous page has stored. False if there is none: this page then says so and closes. */
  function take(): boolean {
    goods.value = storage.get<OpenedLine>(names.line.key)
    storage.remove(names.line.key)
    if (!goods.value)
      giveUp('页面参数错误，未获取到商品信息')
    return Boolean(goods.value)
  }

  function openHistory(header: Partial<Bill> = goods.value as Partial<Bill>) {
    const { goodsId, name: goodsName } = goods.value!
    const params = { ...party.fields(party.of(header)), goodsId, goodsName, type: party.history }
    navigateTo(`${HISTORY}?params=${encodeURIComponent(JSON.stringify(params))}`)
  }

  return {
    goods,
    setup,
    seesCosts: computed(() => user.seesCosts),
    take,
    openHistory,
    openRecord: () => openGoodsRecord(goods.value!),
    openSetup: () => navigateTo(settings.page),
  }
}
