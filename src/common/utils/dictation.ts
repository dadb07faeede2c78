import type { DictationAccount } from '../config/dictation'
import { hmac } from '@noble/hashes/hmac.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { shareable } from '@/platform/browser'
import { isWeb } from '@/platform/system'
import { DICTATION } from '../config/dictation'
import { readJson } from './json'
import { endpoint } from './request'
import { toast } from './toast'

const PATH = '/v2/iat'
const FRAME_SIZE = 1280
const CONNECT_DELAY = 100
const AUDIO = { format: 'audio/L16;rate=16000', encoding: 'lame' }

/** The `status` of frames and answers. */
const FIRST = 0
const MORE = 1
const LAST = 2

interface VoiceAnswer {
  /** 0 or absent when the answer is good. */
  code?: number
  data?: {
    status: number
    result?: { sn: number, ls: boolean, ws: { cw: { w: string }[] }[] }
  }
}

interface ParsedVoice {
  text: string
  words: string[]
  status: number
  sn: number
  ls: boolean
}

/** How a dictation has ended. */
export type Dictated
  = | { outcome: 'heard', words: string[] }
    /** The service has answered with an error. */
    | { outcome: 'refused' }
    /** There was no connection, or it ended before the last answer. */
    | { outcome: 'broken' }

/** Hosts, keys and dates are ASCII, and a phone's script engine may have no `TextEncoder`. */
const asciiBytes = (text: string) => Uint8Array.from(text, letter => letter.charCodeAt(0))
const base64 = (bytes: Uint8Array) => uni.arrayBufferToBase64(new Uint8Array(bytes).buffer)

/** Whoever has this address can use the account for some minutes: it is never logged. */
export function signedAddress({ host, apiKey, apiSecret }: DictationAccount, now: Date, scheme = 'wss'): string {
  const date = now.toUTCString()
  const signed = `host: ${host}\ndate: ${date}\nGET ${PATH} HTTP/1.1`
  const signature = base64(hmac(sha256, asciiBytes(apiSecret), asciiBytes(signed)))
  const items = `api_key="${apiKey}", algorithm="hmac-sha256", headers="host date request-line", signature="${signature}"`
  const query = Object.entries({ authorization: base64(asciiBytes(items)), date, host })
  return `${scheme}://${host}${PATH}?${query.map(([name, value]) => `${name}=${encodeURIComponent(value)}`).join('&')}`
}

export function headerFrame(appId: string): string {
  return JSON.stringify({
    common: { app_id: appId },
    business: { language: 'zh_cn', domain: 'iat', accent: 'mandarin', vad_eos: 5000, pd: 'shopping' },
    data: { status: FIRST, ...AUDIO },
  })
}

export function audioFrames(recording: Uint8Array): string[] {
  const count = Math.max(1, Math.ceil(recording.length / FRAME_SIZE))
  return Array.from({ length: count }, (_, index) => JSON.stringify({
    data: {
      status: index === count - 1 ? LAST : MORE,
      ...AUDIO,
      audio: base64(recording.subarray(index * FRAME_SIZE, (index + 1) * FRAME_SIZE)),
    },
  }))
}

/** An error counts as a last answer without words. */
export function parseVoice({ code, data }: VoiceAnswer): ParsedVoice | undefined {
  if (code)
    return { text: '', words: [], status: LAST, sn: 1, ls: true }
  if (!data?.result)
    return undefined
  const { ws, sn, ls } = data.result
  const words = ws.map(({ cw }) => cw[0]?.w ?? '')
  return { text: words.join(''), words, status: data.status, sn, ls }
}

function serviceAddress(): string {
  if (DICTATION.host)
    return signedAddress(DICTATION, new Date())
  // Without a `host`, the service is where the app was loaded from. A phone has the app installed, so the back end's host is used.
  const [scheme, , host] = (isWeb() ? shareable('/') : endpoint('baseUrl')).split('/')
  return signedAddress({ ...DICTATION, host }, new Date(), scheme === 'http:' ? 'ws' : 'wss')
}

/**
 * Sends a recording to the dictation service, which turns it into words. `onEnd` runs once, unless the returned
 * function has cancelled the dictation before. There is no time limit: the caller cancels if no answer comes.
 */
export function sendVoice(recording: Uint8Array, onEnd: (dictated: Dictated) => void): () => void {
  const words: string[] = []
  let socket: UniApp.SocketTask | undefined
  let isOver = false
  const connecting = setTimeout(connect, CONNECT_DELAY)

  function giveUp() {
    isOver = true
    clearTimeout(connecting)
    // Fails if the connection has closed by itself, which does no harm.
    socket?.close({ fail() {} })
  }

  function end(dictated: Dictated) {
    if (isOver)
      return
    giveUp()
    onEnd(dictated)
  }

  function breakOff() {
    end({ outcome: 'broken' })
  }

  function send() {
    socket?.send({
      data: headerFrame(DICTATION.appId),
      success: () => audioFrames(recording).forEach(data => socket?.send({ data, fail: breakOff })),
      fail() {
        toast('初始化链接失败')
        breakOff()
      },
    })
  }

  function receive({ data }: { data: string }) {
    const answer = readJson<VoiceAnswer>(data)
    if (!answer || answer.code)
      return end({ outcome: 'refused' })
    words.push(...parseVoice(answer)?.words ?? [])
    if (answer.data?.status === LAST)
      end({ outcome: 'heard', words })
  }

  function connect() {
    socket = uni.connectSocket({ url: serviceAddress(), fail: breakOff })
    socket.onOpen(() => isOver ? giveUp() : send())
    socket.onMessage(receive)
    socket.onError(breakOff)
    socket.onClose(breakOff)
  }

  return giveUp
}
