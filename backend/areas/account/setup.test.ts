import type { Setup } from '../../system/setup'
import { beforeEach, expect, it } from 'vitest'
import { createApp } from '../../app'
import { Client } from '../../testing/client'

let client: Client
let setup: Setup

beforeEach(async () => {
  client = await new Client(createApp()).logIn('王建国')
  setup = await client.get<Setup>('sys/tenant/setup/info')
})

function save(changes: Setup) {
  return client.ask('sys/tenant/setup/save', { ...setup, ...changes })
}

it('keeps what it is sent, and bills read it under the same names', async () => {
  expect(await save({ signInDistance: '500', saleReturnReason: '滞销' })).toMatchObject({ result: [] })
  const { busiSetup } = await client.get<{ busiSetup: Setup }>('sys/global/params/detail')
  expect(busiSetup).toMatchObject({ ...setup, signInDistance: 500, saleReturnReason: '滞销' })
})

it('names every value out of range and saves nothing', async () => {
  expect(await save({ clickType: 2, signInDistance: '5000', salesTrajectoryTime: '2' })).toMatchObject({
    success: true,
    result: [{ title: expect.stringContaining('签到') }, { title: expect.stringContaining('监控') }],
  })
  expect(await client.get('sys/tenant/setup/info')).toEqual(setup)
})

it('switches the ledger off only with a code that went to the manager', async () => {
  const { phone } = await client.get<{ phone: string }>('sys/reset/phone')
  const off = async (mobile: string) => {
    const { code: smsCode, identificationCode } = await client.receiveSms(mobile)
    return save({ enableLedger: false, mobile, smsCode, identificationCode })
  }
  expect((await save({ enableLedger: false })).success).toBe(false)
  expect((await off('13800000002')).success).toBe(false)
  expect(await client.get('sys/tenant/setup/info')).toMatchObject({ enableLedger: true })

  expect((await off(phone)).success).toBe(true)
  const saved = await client.get<Setup>('sys/tenant/setup/info')
  expect(saved.enableLedger).toBe(false)
  expect(saved).not.toHaveProperty('smsCode')
})
