import type { BillKind } from '../core/types'
import type { GoodsLine } from './editing'
import type { Bill } from '@/api/bill'
import { onShow } from '@dcloudio/uni-app'
import { shallowRef } from 'vue'
import { canOpen, navigateTo } from '@/common/utils/navigation'
import { showModal } from '@/common/utils/plugin'
import { storage } from '@/common/utils/storage'
import { useLeavePage } from '@/composables/useLeavePage'
import { getLineSetup } from './lineSetup'

const HISTORY = '/pages/components/historyPrice/index'
const RECORD = '/pages/good/detail/detail'

/** A line of a saved bill brings its customer along. */
export type OpenedLine = GoodsLine & Pick<Bill, 'customerId' | 'customerName'>

/** The goods line that a page was opened with, and what its pages have in common. */
export function useOpenedLine(kind: BillKind) {
  const leavePage = useLeavePage()
  const goods = shallowRef<OpenedLine>()

  const setup = shallowRef(getLineSetup(kind))
  onShow(() => {
    setup.value = getLineSetup(kind)
  })

  /** Without a line the page says so and closes. */
  function take(): boolean {
    goods.value = storage.get<OpenedLine>(kind.keys.line)
    storage.remove(kind.keys.line)
    if (goods.value)
      return true
    showModal({
      title: '提示',
      content: '页面参数错误，未获取到商品信息',
      showCancel: false,
      maskClick: false,
      success: () => leavePage(),
    })
    return false
  }

  function openHistory({ customerId, customerName }: Pick<Bill, 'customerId' | 'customerName'> = goods.value!) {
    const { goodsId, name: goodsName } = goods.value!
    const params = { customerId, customerName, goodsId, goodsName, type: 'sale' }
    navigateTo(`${HISTORY}?params=${encodeURIComponent(JSON.stringify(params))}`)
  }

  function openRecord() {
    if (canOpen(RECORD))
      navigateTo(`${RECORD}?id=${goods.value!.goodsId}&view=true`)
  }

  return { goods, setup, take, openHistory, openRecord, openSetup: () => navigateTo(kind.pages.lineSetup) }
}
