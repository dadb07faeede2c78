import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { accepted, device } from '../../../../tests/support/uni'
import { withSetup } from '../../../../tests/support/with-setup'
import { useSetup } from './useSetup'

vi.mock('@dcloudio/uni-app', async () => (await import('../../../../tests/support/page-hooks')).pageHooks)

const CONSENT = { mobile: '13800000003', smsCode: '123456', identificationCode: '1' }

let refusals: { title: string }[]

beforeEach(() => {
  setActivePinia(createPinia())
  refusals = []
  device.onRequest = ({ url }) => accepted(url.includes('setup/save') ? refusals : { enableLedger: true, signInDistance: 100 })
})

it('a consent that came with a setup which the server finds wrong is asked for anew', async () => {
  refusals = [{ title: '还有未记账的凭证' }]
  const { result: setup } = withSetup(() => useSetup({}))
  await setup.load()
  setup.change('enableLedger', false)
  const [saved, failed] = [vi.fn(), vi.fn()]
  await setup.save({ consent: CONSENT, saved, failed })
  expect([saved, failed].map(({ mock }) => mock.calls.length)).toEqual([0, 1])
})

it('a value that is changed while the saved setup is read again stays', async () => {
  const { result: setup } = withSetup(() => useSetup({ reloads: true }))
  await setup.load()
  await setup.save({ saved() {}, failed() {} })
  setup.change('signInDistance', 200)
  await new Promise(resolve => setTimeout(resolve, 20))
  expect(setup.values.signInDistance).toBe(200)
})
