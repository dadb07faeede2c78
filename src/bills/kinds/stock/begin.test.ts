import type { Workplace } from './inProgress'
import type { StockBill, StockLine } from '@/api/stockModel'
import { pick } from 'es-toolkit'
import { expect, it, vi } from 'vitest'
import { CATS } from '@/common/config/bills'
import { takeModal } from '@/common/utils/plugin'
import { doubts } from '@/store/doubts'
import { openDraft, startDraft } from '@/store/drafts'
import { device } from '../../../../tests/support/uni'
import { withSetup } from '../../../../tests/support/with-setup'
import { contentOfBill, linesSince, restWith } from '../../core/versions'
import { startStockBill } from './begin'
import { forget, typedKey, useInProgress } from './inProgress'
import { takeSaved } from './saved'
import { useEntering } from './useEntering'

vi.mock('@dcloudio/uni-app', async () => (await import('../../../../tests/support/page-hooks')).pageHooks)

const line = (id: string, unitQuantity = 1) => ({ id, goodsId: id, unitQuantity }) as StockLine
function bill(id: string, billState: number, billDetail: StockLine[], more: Partial<StockBill> = {}): StockBill {
  return { id, billCatId: 16, billState, billDetail, tblActions: {}, ...more }
}

function workplace(stored?: StockBill): Workplace<StockBill> {
  return {
    cat: CATS.DISPATCH,
    key: 'new',
    savedKey: 'saved',
    page: '/pages/dispatch/add/add',
    detail: id => `/pages/dispatch/detail/detail?id=${id}`,
    body: bill => pick(bill, ['billDetail', 'remarks']),
    create: async () => ({ id: 'next' }),
    read: async () => stored,
    added: linesSince,
    sharesOnlyId: (stored, bill) => stored.warehouseId !== bill.warehouseId,
    news: 'dispatch_list_refresh',
  }
}

/** Begins a bill. The user is asked whether to go on with one that he has left, and answers `goesOn`. Returns the question. */
async function start(place: Workplace<StockBill>, goesOn = true) {
  const starting = startStockBill(place, { redirect: true })
  let question = takeModal()
  await vi.waitFor(() => expect(question ??= takeModal()).toBeDefined())
  question!.success?.({ confirm: goesOn, cancel: !goesOn })
  await starting
  return question!.content
}

const address = () => device.pages.at(-1)!.$page.fullPath

it.each([
  ['is the server\'s', '', [line('tea')], { id: '1', remarks: '仓库已确认', billDetail: [{ unitQuantity: 1 }] }],
  ['has what was typed since', '，之后的修改没有保存', [line('tea', 3)], { id: '1', billState: 0, billNo: 'DB1', billDetail: [{ unitQuantity: 3 }] }],
  ['has what was entered in place of the first lines', '，之后的修改没有保存', [line('soy')], { id: '1', billState: 0, billDetail: [{ id: 'soy' }] }],
])('a new bill that has arrived without an answer %s', async (_, news, now, expected) => {
  const place = workplace(bill('1', 0, [line('tea')], { billNo: 'DB1', updateTime: '8:00', remarks: '仓库已确认' }))
  doubts.add('1', contentOfBill(place, bill('1', 11, [line('tea')])))
  startDraft('new', bill('1', 11, now))
  expect(await start(place)).toBe(`您上次提交的单据已保存${news}，是否继续编辑？`)
  expect(openDraft(address().includes('edit=true') ? 'saved' : 'new')?.bill).toMatchObject(expected)
})

it('what comes onto new bills doesn\'t push out those that wait', async () => {
  const place = workplace()
  startDraft('new', bill('waiting', 11, [line('tea')]))
  for (const added of ['soy', 'salt']) {
    await takeSaved(place, bill('1', 0, [line('beer')]))
    const { result } = withSetup(() => {
      const working = useInProgress(place)
      working.open(true)
      return useEntering(place, working)
    })
    expect(await result.goOn(restWith(bill('1', 0, [line('beer'), line(added)], { dataSourceId: 'count', remarks: '轻放' }), [line(added)])!)).toBe(true)
  }
  for (const added of ['salt', 'soy']) {
    await start(place)
    expect(openDraft('new')?.bill).toMatchObject({ id: 'next', remarks: '轻放', billDetail: [{ id: added }] })
    expect(openDraft('new')?.bill).not.toHaveProperty('dataSourceId')
    openDraft('new')?.close()
  }
  await start(place)
  expect(openDraft('new')?.bill.id).toBe('waiting')
})

it('a new bill that is saved while its page stays keeps what it was granted', () => {
  const place = workplace()
  startDraft('new', bill('1', 11, [line('tea')], { tblActions: { tbAdd: [20, 42] } }))
  const { result } = withSetup(() => {
    const working = useInProgress(place)
    working.open(false)
    return { ...working, ...useEntering(place, working) }
  })
  result.markSaved({ billNo: 'PY1' })
  expect(result.bill.value).toMatchObject({ billNo: 'PY1', tblActions: { tbEdit: [20, 42] } })
})

it('what was typed for a bill right before that was given up doesn\'t wait for the next one', () => {
  vi.useFakeTimers()
  const draft = startDraft('new', bill('1', 11, [line('tea')]))
  startDraft(typedKey(draft), { id: 'depot', entries: [line('soy')] }).changed()
  forget(draft)
  vi.advanceTimersByTime(5000)
  vi.useRealTimers()
  expect(openDraft(typedKey(draft))).toBeUndefined()
})

it('what is typed for one warehouse isn\'t offered once the bill is another\'s', async () => {
  const place = workplace()
  const draft = startDraft('new', bill('1', 11, [line('tea')]))
  startDraft(typedKey(draft), { id: 'depot', entries: [line('soy')] })
  const { result } = withSetup(() => useInProgress(place))
  result.open(false)
  result.move({ remarks: '轻放' })
  expect(await result.hasNoWaitingGoods(() => {})).toBe(true)
})

it('changes of a saved bill are given up together with what was typed for it', async () => {
  const place = workplace()
  const stored = bill('1', 0, [line('tea')])
  await takeSaved(place, stored)
  const draft = openDraft<StockBill>('saved')!
  draft.bill.remarks = '轻放'
  startDraft(typedKey(draft), { id: 'depot', entries: [line('soy')] })
  const taking = takeSaved(place, stored)
  await vi.waitFor(() => takeModal()!.success!({ confirm: false, cancel: true }))
  await taking
  expect(openDraft(typedKey(draft))).toBeUndefined()
})
