import { expect, it, vi } from 'vitest'
import { accepted, device } from '../../../../tests/support/uni'
import { withSetup } from '../../../../tests/support/with-setup'
import { useOpenBills } from './useOpenBills'

const loads = vi.hoisted(() => [] as ((query: object) => void)[])
vi.mock('@dcloudio/uni-app', () => ({ onLoad: (load: typeof loads[number]) => loads.push(load), onUnload() {}, onPullDownRefresh() {} }))
Object.assign(uni, { pageScrollTo() {} })

function bill(recepayableId: string, offsetAmount: number) {
  return { recepayableId, billId: recepayableId, billNo: recepayableId, businessTime: '2024-05-01 09:30:00', lockAmount: 0, offsetAbleAmount: 90, offsetAmount }
}

it.each([
  ['leaves out what was taken out of the form since the bill was saved', { value: { checkList: [] } }, []],
  ['has what the saved bill uses where no form knows it', {}, [50]],
  ['takes over what the server has spread', { value: { checkList: [] }, autoMode: true, modeAmount: '50', modeType: '1' }, [50]],
])('%s', async (_, params, amounts) => {
  device.onRequest = () => accepted([bill('used', 50), bill('open', 0)])
  const { result: page } = withSetup(useOpenBills)
  loads.splice(0).forEach(load => load({ params: JSON.stringify(params) }))
  await vi.waitUntil(() => page.bills.length)
  expect(page.chosen.map(({ offsetAmount }) => offsetAmount)).toEqual(amounts)
})
