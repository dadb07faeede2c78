import type { Ref } from 'vue'
import type { VisitDetail } from '@/api/visit'
import { computed } from 'vue'
import { visitReceiptUrl } from '@/bills/kinds/money/receipt/start'
import { saleStart } from '@/bills/kinds/sale/start'
import { SALE_DATASOURCE_TYPE } from '@/bills/kinds/selling/constants'
import { useCreate } from '@/bills/start/useCreate'
import { getBusiSetup, getUserInfo } from '@/common/utils/auth'
import { navigateTo } from '@/common/utils/navigation'
import { toast } from '@/common/utils/toast'
import { isOpen } from './visitState'

export interface Entry {
  name: string
  icon: string
  color: string
  badge?: number
  open: () => unknown
}

const [BLUE, TEAL, YELLOW] = ['var(--accent)', 'var(--teal)', 'var(--warning)']

interface Visit {
  visit: Ref<VisitDetail | undefined>
  dueRevisits: Ref<number>
  /** Whether the visit has its id by now. */
  identify: () => Promise<boolean>
}

/** All that can be begun from a visit. */
export function useVisitEntries({ visit: detail, dueRevisits, identify }: Visit) {
  const createBill = useCreate()

  function entriesOf(visit: VisitDetail): Entry[] {
    const { id: recordId, customerId, customerName } = visit
    const openPage = (page: string) => navigateTo(`/pages/visit/${page}?customerId=${customerId}&recordId=${recordId ?? ''}`)

    function sell(dataSourceType: number, id = '', name = '') {
      return createBill(saleStart, { customer: { id: customerId, name: customerName }, warehouse: { id, name }, dataSourceType, dataSourceId: recordId ?? '' })
    }

    function sellOnVisit() {
      if (getBusiSetup()?.isSignVisitSaling && !isOpen(visit))
        return toast('请先签到再访销开单')
      const user = getUserInfo()?.user
      return sell(SALE_DATASOURCE_TYPE.VISIT, user?.defaultWarehouseId, user?.defaultWarehouseName)
    }

    function sellFromCar() {
      if (getBusiSetup()?.isSignCarSaling && !isOpen(visit))
        return toast('请先签到再车销开单')
      const user = getUserInfo()?.user
      return sell(SALE_DATASOURCE_TYPE.CAR, user?.vehicleSalesDefaultWarehouseId, user?.vehicleSalesDefaultWarehouseName)
    }

    const takePhotos = () => visit.isClick && recordId ? openPage('customer/photo/index') : toast('未签到')
    const collect = () => navigateTo(visitReceiptUrl({ customerId, customerName, dataSourceId: recordId ?? '' }))

    function showDealings() {
      const params = JSON.stringify({ customerIds: [customerId], customerName })
      return navigateTo(`/pages/components/customerDealings/index?params=${encodeURIComponent(params)}`)
    }

    return [
      { name: '访销开单', icon: 'sale-visit-open', color: BLUE, open: sellOnVisit },
      { name: '车销开单', icon: 'sale-car-open', color: TEAL, open: sellFromCar },
      { name: '拍照', icon: 'camera', color: YELLOW, open: takePhotos },
      { name: '收款', icon: 'payment', color: YELLOW, open: collect },
      { name: '往来', icon: 'comego-filled', color: BLUE, open: showDealings },
      { name: '速记', icon: 'edit-filled', color: TEAL, badge: Number(visit.shorthandCount) || 0, open: () => openPage('customer/shorthand/list') },
      { name: '销售流水', icon: 'sale-record', color: BLUE, open: () => openPage('customer/salesFlow/list') },
      { name: '市场活动回访', icon: 'a-shichanghuodonghuifang', color: TEAL, badge: dueRevisits.value, open: () => openPage('marketSigning/list') },
    ]
  }

  const open = (index: number) => async () => await identify() && entriesOf(detail.value!)[index].open()

  return computed(() => detail.value ? entriesOf(detail.value).map((entry, index) => ({ ...entry, open: open(index) })) : [])
}
