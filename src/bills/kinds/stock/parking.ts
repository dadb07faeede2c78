import type { Button } from '../../actions/button'
import type { Settings } from './settings'
import type { Bill } from '@/api/bill'
import type { BillCat } from '@/common/config/bills'
import { cloneDeep } from 'es-toolkit'
import { toRaw } from 'vue'
import { navigateTo } from '@/common/utils/navigation'
import { toast } from '@/common/utils/toast'
import { parkingOf } from '@/components/business/biz-draft-select/parking'
import { useWrite } from '@/composables/useWrite'

interface Parking {
  cat: BillCat
  /** The bill as it is to be parked. */
  parked: () => object | Promise<object>
  /** Opens the list of parked bills. */
  recall: () => unknown
  settings: Pick<Settings<string>, 'page'>
}

/** The menu of a bill that isn't saved yet. */
export function useNewBillMenu({ cat, parked, recall, settings }: Parking): Button<unknown>[] {
  const { write, attempt } = useWrite()

  async function park() {
    const sent = await attempt(async () => cloneDeep(toRaw(await parked())) as Bill)
    if (sent)
      await write({ ...parkingOf(cat.baseUrl, sent), done: () => toast('草稿保存成功') })
  }

  return [
    { text: '调入', icon: 'callin', run: recall },
    { text: '暂存', icon: 'save', run: park },
    { text: '设置', icon: 'set', run: () => navigateTo(settings.page) },
  ]
}
