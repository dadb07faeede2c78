import type { WriteoffRow } from '@/api/moneyModel'
import type { ReceiptForm } from '@/bills/kinds/money/receipt/inProgress'
import type { Address } from '@/composables/useListPage'
import { expect, it, vi } from 'vitest'
import { ENTERED } from '@/bills/core/sources'
import { getWriteoffs, replaceForm } from '@/bills/kinds/money/receipt/inProgress'
import { accepted, device } from '../../../../tests/support/uni'
import { withSetup } from '../../../../tests/support/with-setup'
import { useWriteoffChoice } from './useWriteoffChoice'

const { loads, unloads } = vi.hoisted(() => ({ loads: [] as ((address: Address) => void)[], unloads: [] as (() => void)[] }))
vi.mock('@dcloudio/uni-app', () => ({
  onLoad: (load: typeof loads[number]) => loads.push(load),
  onUnload: (unload: () => void) => unloads.push(unload),
  onShow() {},
  onHide() {},
  onBackPress() {},
  onReachBottom() {},
  onPullDownRefresh() {},
}))
Object.assign(uni, { pageScrollTo() {} })

function open(billId: string, more: Partial<WriteoffRow> = {}): WriteoffRow {
  return { billId, billCatId: 5, comegoType: 1, writeoffAbleAmount: 100, writeoffAmount: 40, ...more }
}
const other = open('other', { comegoType: 3 })

async function openPage(receipt: ReceiptForm, listed: WriteoffRow[], params = {}) {
  replaceForm({ id: '1', receiptType: '0', customerId: '7', ...receipt })
  device.onRequest = ({ data }) => accepted((data as { isChooseOther: boolean }).isChooseOther ? [...listed, other] : listed)
  const { result: page } = withSetup(useWriteoffChoice)
  loads.splice(0).forEach(load => load({ params: JSON.stringify(params) }))
  await vi.waitUntil(() => page.isKnown)
  return page
}

const chosenIn = ({ chosen }: { chosen: WriteoffRow[] }) => chosen.map(({ billId, writeoffAmount }) => [billId, writeoffAmount])

it.each<[string, ReceiptForm, unknown[]]>([
  ['leaves out a bill that others have paid', { writeoffs: [open('mine'), open('gone')] }, [['mine', 40]]],
  [
    'keeps the bills of other salesmen, which only the customer\'s account has',
    { writeoffs: [open('mine'), open('theirs')], isVisitAdd: true, dataSourceType: ENTERED.APP },
    [['theirs', 40], ['mine', 40]],
  ],
])('%s', async (_, receipt, chosen) => {
  const page = await openPage(receipt, [open('mine', { recepayableId: 'entry' })])
  expect(chosenIn(page)).toEqual(chosen)
})

it('keeps what was ticked among other receivables once they are hidden again, also for who steps back', async () => {
  const page = await openPage({}, [open('mine')], { goSelectType: 1 })
  await page.search({ isChooseOther: true })
  page.toggle(page.rows[1])
  await page.search({ isChooseOther: false })
  expect(chosenIn(page)).toEqual([['other', 100]])

  unloads.forEach(unload => unload())
  expect(getWriteoffs().map(({ billId }) => billId)).toEqual(['other'])
})
