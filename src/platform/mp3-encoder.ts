import { createEncoder } from 'wasm-media-encoders'
// LGPL code: it stays a file of its own.
import encoderAddress from 'wasm-media-encoders/wasm/mp3?url'

const BITRATE = 32

export type EncodeMp3 = (samples: Float32Array, sampleRate: 16000) => Uint8Array

/** For the web build alone: browsers record anything but MP3. */
export async function loadMp3Encoder(): Promise<EncodeMp3> {
  const code = await (await fetch(encoderAddress)).arrayBuffer()
  const encoder = await createEncoder('audio/mpeg', code)

  return (samples, sampleRate) => {
    encoder.configure({ channels: 1, sampleRate, outputSampleRate: sampleRate, bitrate: BITRATE })
    // `finalize` overwrites what `encode` has returned, so each result is copied before the next call.
    return Uint8Array.from([...encoder.encode([samples]), ...encoder.finalize()])
  }
}
