import { expect, it, vi } from 'vitest'
import { accepted, device } from '../../../../tests/support/uni'
import { withSetup } from '../../../../tests/support/with-setup'
import { useSetup } from './useSetup'

vi.mock('@dcloudio/uni-app', async () => (await import('../../../../tests/support/page-hooks')).pageHooks)

it('a consent that came with a setup which the server finds wrong is asked for anew', async () => {
  device.onRequest = ({ url }) => accepted(url.includes('setup/save') ? [{ title: '还有未记账的凭证' }] : { enableLedger: true })
  const { result: setup } = withSetup(() => useSetup({}))
  await setup.load()
  setup.change('enableLedger', false)
  const [saved, failed] = [vi.fn(), vi.fn()]
  await setup.save({ consent: { mobile: '13800000003', smsCode: '123456', identificationCode: '1' }, saved, failed })
  expect([saved, failed].map(({ mock }) => mock.calls.length)).toEqual([0, 1])
})
