import type { Phone } from '../support/phone/phone'
import { Buffer } from 'node:buffer'
import { createMp3Encoder } from 'wasm-media-encoders'
import { WebSocket } from 'ws'
import { expect, logIn, openPage, pressBack, test, text, top } from '../support/app'
import { phoneOf } from '../support/phone/phone'

/** How long Android's recorder takes to begin, in milliseconds. Until then it ignores a stop, and goes on recording. */
const BEGINNING = 300

/** A recorder whose file holds one second of sound, or only noise if an earlier recording is still running. */
async function fakeRecorder(phone: Phone) {
  const encoder = await createMp3Encoder()
  encoder.configure({ channels: 1, sampleRate: 16000, outputSampleRate: 16000, bitrate: 32 })
  const sound = Buffer.from([...encoder.encode([new Float32Array(16000)]), ...encoder.finalize()])
  let stopped: (path: string) => void
  let startedAt: number
  let on = 0

  Object.assign(phone.native.plus.audio, {
    getRecorder: () => ({
      record(_: object, done: typeof stopped) {
        stopped = done
        startedAt = Date.now()
        on++
      },
      stop() {
        stopped(on > 1 ? '_doc/noise' : '_doc/said.mp3')
        if (Date.now() - startedAt > BEGINNING)
          on--
      },
    }),
  })
  Object.assign(phone.native.plus.io, {
    resolveLocalFileSystemURL: (path: string, found: (entry: object) => void) => path.endsWith('.mp3') && found({ file: (read: () => void) => read() }),
    FileReader: class {
      result = `data:audio/mpeg;base64,${sound.toString('base64')}`
      onload = () => {}
      readAsDataURL = () => this.onload()
    },
  })
}

/** The phone's socket leads to the development back end, under the host name that the app has signed. */
function connectTo(phone: Phone, backEnd: string) {
  Object.assign(phone.uni, {
    connectSocket({ url }: { url: string }) {
      const { host, pathname, search } = new URL(url)
      const socket = new WebSocket(backEnd + pathname + search, { headers: { host } })
      return {
        onOpen: (listener: () => void) => socket.on('open', listener),
        onClose: (listener: () => void) => socket.on('close', listener),
        onError: (listener: () => void) => socket.on('error', listener),
        onMessage: (listener: (message: object) => void) => socket.on('message', data => listener({ data: String(data) })),
        send: ({ data, success }: { data: string, success?: () => void }) => socket.send(data, success),
        close: () => socket.close(),
      }
    },
  })
}

test('a line is spoken onto a new sale', async ({ page, baseURL }) => {
  await logIn(page)
  await fakeRecorder(phoneOf(page))
  connectTo(phoneOf(page), baseURL!)
  await openPage(page, 'pages/sale/list/list?add=true')
  await text(page, '阳光超市').tap()
  await top(page).getByRole('button', { name: '语音开单' }).tap()

  const button = top(page).locator('.hold')
  await expect(button).toBeInViewport({ ratio: 1 })
  const { x, y, width, height } = (await button.boundingBox())!
  const finger = await page.context().newCDPSession(page)
  const press = () => finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x: x + width / 2, y: y + height / 2 }] })
  const release = () => finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  // The system's question for the right outlasts a tap.
  const { engine, native } = phoneOf(page)
  Object.assign(native.plus.android, {
    requestPermissions: (granted: string[], done: () => void) => engine.answer(done, { granted }, 300),
  })
  await press()
  await release()
  await press()
  await expect(text(page, '松开确定')).toBeVisible()
  await release()

  await expect(text(page, '添加成功！')).toBeVisible()
  await pressBack(page)
  await expect(top(page).locator('.cart .count')).toHaveText('1')
})
