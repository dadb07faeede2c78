import type { Session } from '../../system/session'
import { Buffer } from 'node:buffer'
import { Hono } from 'hono'

const RATE = 8000

/** A low buzz of a third of a second, as WAV: players go by the content, not by the name. */
function buzz(): Buffer<ArrayBuffer> {
  const sound = Buffer.from(Array.from({ length: RATE / 3 }, (_, sample) => sample % 20 < 10 ? 64 : 192))
  const head = Buffer.from('RIFF____WAVEfmt \x10\0\0\0\x01\0\x01\0________\x01\0\x08\0data____', 'latin1')
  head.writeUInt32LE(head.length - 8 + sound.length, 4)
  head.writeUInt32LE(RATE, 24)
  head.writeUInt32LE(RATE, 28)
  head.writeUInt32LE(sound.length, 40)
  return Buffer.concat([head, sound])
}

/** Tells whoever scans that a code is unknown. */
export const beep = new Hono<Session>()
  .get('/media/inventory.mp3', c => c.body(buzz(), 200, { 'Content-Type': 'audio/wav' }))
