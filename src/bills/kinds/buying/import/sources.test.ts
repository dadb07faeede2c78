import type { Bill } from '@/api/bill'
import type { PurchaseFilter, PurchasePage } from '@/api/purchase'
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { RANGE } from '@/common/utils/dateRange'
import { EMPTY } from '@/composables/emptyCodes'
import { startDraft } from '@/store/drafts'
import { withSetup } from '../../../../../tests/support/with-setup'
import { purchaseReturn } from '../../purchaseReturn/trade'
import { useSources } from './sources'

vi.mock('@dcloudio/uni-app', async () => (await import('../../../../../tests/support/page-hooks')).pageHooks)

it('says when a period of the full filter hides documents, and lifts it with the filter', async () => {
  setActivePinia(createPinia())
  Object.assign(uni, { pageScrollTo() {} })
  startDraft(purchaseReturn.names.keys.add, { id: '7', billDetail: [] } as unknown as Bill)
  const asked: PurchaseFilter[] = []
  const page = withSetup(() => useSources(purchaseReturn, {
    async load({ data }) {
      asked.push(data)
      return { records: [], total: 0 } as unknown as PurchasePage
    },
    size: 20,
    range: Number(RANGE.LAST_30_DAYS),
    firstDay: 'beginTime',
    isPurchaseReturn: true,
    idName: 'purchaseId',
  })).result!

  const anyDay = { type: '10', range: RANGE.CUSTOM, customDate: [] }
  await page.search({ pickerDate: anyDay })
  expect(page.isFiltered).toBe(false)
  await page.search({ pickerDate: { ...anyDay, range: RANGE.YESTERDAY } })
  expect(page).toMatchObject({ isFiltered: true, emptyCode: EMPTY.narrowed })
  await page.fill()
  expect(asked.at(-1)).toMatchObject({ dateRangeKind: RANGE.CUSTOM, beginTime: '', endTime: '' })
})
