import type { AddressInfo } from 'node:net'
import type { VoiceMatch } from '@/api/bill'
import { once } from 'node:events'
import { createServer } from 'node:http'
import { connect } from 'node:net'
import { afterAll, expect, it } from 'vitest'
import { createMp3Encoder } from 'wasm-media-encoders'
import { WebSocket } from 'ws'
import { audioFrames, headerFrame, parseVoice, signedAddress } from '@/common/utils/dictation'
import { createApp } from '../../app'
import { Client } from '../../testing/client'
import { SAMPLE_ACCOUNT } from './account'
import { serveDictation } from './dictation'

const server = createServer().listen(0, '127.0.0.1')
serveDictation(server)
await once(server, 'listening')
afterAll(() => void server.close())

const { port } = server.address() as AddressInfo
const account = { ...SAMPLE_ACCOUNT, host: `127.0.0.1:${port}` }

async function recording(sampleRate: 16000 | 24000): Promise<string[]> {
  const encoder = await createMp3Encoder()
  encoder.configure({ channels: 1, sampleRate, outputSampleRate: sampleRate, bitrate: 32 })
  return audioFrames(Uint8Array.from([...encoder.encode([new Float32Array(sampleRate)]), ...encoder.finalize()]))
}

const frames = [headerFrame(account.appId), ...await recording(16000)]

async function dictate(sent: string[], address = signedAddress(account, new Date(), 'ws')): Promise<string> {
  const socket = new WebSocket(address)
  let heard = ''
  socket.on('message', (text) => {
    const answer = JSON.parse(String(text))
    heard += answer.code ? answer.message : parseVoice(answer)?.text
  })
  await once(socket, 'open')
  sent.forEach(frame => socket.send(frame))
  await once(socket, 'close')
  return heard
}

it('takes the frames that the app makes, and no others', async () => {
  expect(await dictate(frames)).toBe('橙汁三箱。')
  expect(await dictate([headerFrame('ffffffff'), ...frames.slice(1)])).toContain('app_id')
  expect(await dictate([frames[0], ...frames])).toContain('order')
  expect(await dictate([frames[0], ...await recording(24000)])).toContain('16000')
})

it.each([
  ['another secret', signedAddress({ ...account, apiSecret: 'other' }, new Date(), 'ws')],
  ['an old date', signedAddress(account, new Date(Date.now() - 3_600_000), 'ws')],
])('refuses an address with %s', async (_, address) => {
  await expect(dictate(frames, address)).rejects.toThrow('401')
})

it.each(['/', '//'])('a connection to %s that breaks leaves the server alone', async (path) => {
  const line = connect(port, '127.0.0.1')
  line.write(`GET ${path} HTTP/1.1\r\nHost: ${account.host}\r\nConnection: Upgrade\r\nUpgrade: websocket\r\n\r\n`)
  await once(server, 'upgrade')
  line.resetAndDestroy()
  expect(await dictate(frames)).toBe('橙汁三箱。')
})

it.each([
  [['啤酒', '十二', '箱'], [{ unitQuantity: 12, matchedUnitType: true }, { unitQuantity: 12 }]],
  [['赠送', '退货', '绿茶', '两', '瓶'], [{ unitQuantity: -2, unitName: '瓶', isGift: true }]],
  [['大米', '一百零五', '件'], [{ unitQuantity: 105, matchedUnitType: false }, { matchedUnitType: false }]],
  [['今天', '天气'], undefined],
])('matches %j', async (voiceTextTokens, details) => {
  const client = await new Client(createApp()).logIn('王建国')
  const query = { comegoId: '4425950933667621370', warehouseId: '7161655653389532169', voiceTextTokens }
  expect((await client.get<VoiceMatch>('bill/sale/voice/billing/goods', query)).details).toEqual(details?.map(detail => expect.objectContaining(detail)))
})
