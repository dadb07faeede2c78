import type { Buffer } from 'node:buffer'

/** Of MPEG-2 layer III, the only kind of MP3 that has 16000 Hz. */
const KILOBITS = [0, 8, 16, 24, 32, 40, 48, 56, 64, 80, 96, 112, 128, 144, 160, 0]
const SAMPLES_PER_FRAME = 576
const SAMPLE_RATE = 16000

function tagLength(audio: Buffer): number {
  if (audio.toString('latin1', 0, 3) !== 'ID3')
    return 0
  return 10 + audio.subarray(6, 10).reduce((length, sevenBits) => length * 128 + sevenBits, 0)
}

/** In bytes; 0 unless the header is that of a mono frame of 16000 Hz. */
function frameLength([sync, kind, rates, channels]: Buffer): number {
  const fits = sync === 0xFF && (kind & 0xFE) === 0xF2 && (rates & 0x0C) === 0x08 && channels >> 6 === 3
  const padding = rates >> 1 & 1
  return fits ? Math.floor(SAMPLES_PER_FRAME / 8 * KILOBITS[rates >> 4] * 1000 / SAMPLE_RATE) + padding : 0
}

/** How long a recording lasts; nothing unless it is MP3 of 16000 Hz, mono. */
export function secondsOf(audio: Buffer): number | undefined {
  let frames = 0
  for (let at = tagLength(audio); at + 4 <= audio.length; frames++) {
    const length = frameLength(audio.subarray(at, at + 4))
    if (!length)
      return undefined
    at += length
  }
  return frames ? frames * SAMPLES_PER_FRAME / SAMPLE_RATE : undefined
}
