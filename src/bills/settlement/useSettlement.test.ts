import type { SettlementSpec } from './types'
import type { BalanceAnswer, PaymentLine } from '@/api/bill'
import { expect, it, vi } from 'vitest'
import { nextTick, reactive } from 'vue'
import { withSetup } from '../../../tests/support/with-setup'
import { soldSettlement } from '../kinds/selling/settlement'
import { useSettlement } from './useSettlement'

vi.mock('@/composables/bringIntoView', () => ({ bringIntoView: vi.fn() }))

const cash: PaymentLine = { id: '1', paymentType: 0, fundAccountId: 'cash', paymentAmount: 60 }
const debt: PaymentLine = { id: '2', paymentType: 2, paymentAmount: 40 }

function open(load: () => Promise<BalanceAnswer | undefined> = async () => ({ commonAdvanceReceiptsAmount: 30 })) {
  const [fund, advance] = soldSettlement.sections
  const sections = [fund, advance.is === 'advance' ? { ...advance, balance: { ...advance.balance!, load } } : advance]
  const spec: SettlementSpec = { ...soldSettlement, sections }
  const props = reactive({ spec, billId: '9', party: { id: '', name: '' }, receivable: 100, lines: [cash, debt] })
  const change = vi.fn()
  const { result } = withSetup(() => useSettlement(props, change))
  return { props, change, settlement: result }
}

it('keeps what was entered while the page hands over the same lines again', async () => {
  const { props, change, settlement } = open()
  await nextTick()
  expect(change).not.toHaveBeenCalled()

  settlement.form.parts[0].rows[0].paymentAmount = '75.'
  props.lines = [{ ...cash }, { ...debt }]
  await nextTick()
  expect(settlement.form.parts[0].rows[0].paymentAmount).toBe('75.')
  expect(change.mock.calls).toEqual([[[{ ...cash, paymentAmount: 75 }]]])

  props.lines = [{ ...cash, payStatus: 2 }]
  await nextTick()
  expect(settlement.form.parts[0].rows).toEqual(props.lines)
})

it('calls a balance too small only once it is known, or in the way', async () => {
  let answer: (balance?: BalanceAnswer) => void = () => {}
  const load = vi.fn(() => new Promise<BalanceAnswer | undefined>(resolve => answer = resolve))
  const { props, settlement } = open(load)
  settlement.form.parts[1].rows[0].paymentAmount = '30'
  expect(settlement.errorsOf(1)).toEqual({})
  expect(load).not.toHaveBeenCalled()

  props.party = { id: '7', name: '好邻居便利店' }
  await nextTick()
  settlement.balances[1]?.load()
  expect(load).toHaveBeenCalledTimes(1)
  expect(settlement.errorsOf(1)).toEqual({})
  expect(settlement.validate()).toBe(false)
  expect(settlement.errorsOf(1)).toEqual({ '0.amount': '预收款可用余额不足' })

  answer({ commonAdvanceReceiptsAmount: 30 })
  await new Promise(resolve => setTimeout(resolve))
  expect(settlement.errorsOf(1)).toEqual({})
  expect(settlement.validate()).toBe(true)
})

it('doesn\'t let more through than is due', () => {
  const { settlement } = open()
  settlement.form.parts[0].rows[0].paymentAmount = '100.01'
  expect(settlement.validate()).toBe(false)
  settlement.form.parts[0].rows[0].paymentAmount = '100'
  expect(settlement.validate()).toBe(true)
})
