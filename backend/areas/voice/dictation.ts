/** Stands in for the dictation service. It checks all that a real one checks, but understands no speech. */
import type { EventEmitter } from 'node:events'
import type { IncomingMessage } from 'node:http'
import type { Duplex } from 'node:stream'
import type { WebSocket } from 'ws'
import { Buffer } from 'node:buffer'
import { createHmac } from 'node:crypto'
import { WebSocketServer } from 'ws'
import { SAMPLE_ACCOUNT } from './account'
import { secondsOf } from './mp3'
import { SENTENCES } from './samples'

const PATH = '/v2/iat'
const CLOCK_TOLERANCE = 5 * 60_000
const FRAME_SIZE = 1280
const BAD_FRAME = 10163

interface Frame {
  common?: { app_id?: string }
  data?: { status?: number, format?: string, encoding?: string, audio?: string }
}

function isSigned({ searchParams: query }: URL, host?: string): boolean {
  const date = query.get('date') ?? ''
  const signature = createHmac('sha256', SAMPLE_ACCOUNT.apiSecret).update(`host: ${host}\ndate: ${date}\nGET ${PATH} HTTP/1.1`).digest('base64')
  const expected = `api_key="${SAMPLE_ACCOUNT.apiKey}", algorithm="hmac-sha256", headers="host date request-line", signature="${signature}"`
  return query.get('host') === host
    && Math.abs(Date.parse(date) - Date.now()) <= CLOCK_TOLERANCE
    && Buffer.from(query.get('authorization') ?? '', 'base64').toString() === expected
}

function audioOf({ common, data }: Frame, isFirst: boolean): Buffer {
  if (isFirst && common?.app_id !== SAMPLE_ACCOUNT.appId)
    throw new Error('unknown app_id')
  if (!(isFirst ? [0] : [1, 2]).includes(data?.status ?? -1))
    throw new Error('frame out of order')
  if (data?.format !== 'audio/L16;rate=16000' || data.encoding !== 'lame')
    throw new Error('unknown audio format')
  const audio = Buffer.from(data.audio ?? '', 'base64')
  if (audio.length > FRAME_SIZE)
    throw new Error('frame too long')
  return audio
}

/** In pieces, as a real service answers; the last one only ends the sentence. */
function answersTo(audio: Buffer): object[] {
  const seconds = secondsOf(audio)
  if (seconds === undefined)
    throw new Error('audio is not MP3 of 16000 Hz, mono')
  const [, [first, ...rest]] = SENTENCES.find(([limit]) => seconds < limit)!
  const pieces = [[first], rest, ['。']].filter(words => words.length)
  return pieces.map((words, index) => {
    const ls = index === pieces.length - 1
    const result = { sn: index + 1, ls, ws: words.map(w => ({ cw: [{ w }] })) }
    return { code: 0, message: 'success', data: { status: ls ? 2 : Math.min(index, 1), result } }
  })
}

function takeDictation(socket: WebSocket): void {
  const received: Buffer[] = []

  function end(answers: object[]) {
    socket.removeAllListeners('message')
    answers.forEach(answer => socket.send(JSON.stringify(answer)))
    socket.close()
  }

  socket.on('error', failure => console.warn('dictation', failure.message))
  socket.on('message', (text) => {
    try {
      const frame: Frame = JSON.parse(String(text))
      received.push(audioOf(frame, !received.length))
      if (frame.data?.status === 2)
        end(answersTo(Buffer.concat(received)))
    }
    catch (failure) {
      end([{ code: BAD_FRAME, message: (failure as Error).message }])
    }
  })
}

/** Adds the service to an HTTP server, and leaves its other sockets alone. */
export function serveDictation(server: EventEmitter): void {
  const sockets = new WebSocketServer({ noServer: true })
  server.on('upgrade', (request: IncomingMessage, line: Duplex, head: Buffer) => {
    // Without a listener for its errors, a connection that breaks would end the whole server.
    line.on('error', () => {})
    const { url = '', headers } = request
    // Compared as text: not everything that is asked for can be read as a URL.
    if (url.split('?')[0] !== PATH)
      return
    if (isSigned(new URL(url, 'http://service'), headers.host))
      sockets.handleUpgrade(request, line, head, takeDictation)
    else
      line.end('HTTP/1.1 401 Unauthorized\r\nConnection: close\r\n\r\n')
  })
}
