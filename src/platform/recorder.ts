/* eslint-disable perfectionist/sort-imports -- each build has imports of its own */
import { delay } from 'es-toolkit'
// #ifdef APP-PLUS
import { PlatformFailure } from './failure'
import { readLocalFile } from './local-file'
// #endif
// #ifdef H5
import type { EncodeMp3 } from './mp3-encoder'
// #endif

/** The microphone is on until one of the two is called. */
export interface Recording {
  /** Resolves with what was said, as MP3 of 16000 Hz, mono. */
  stop: () => Promise<Uint8Array>
  cancel: () => void
}

const SAMPLE_RATE = 16000

// #ifdef APP-PLUS
/**
 * In ms: after this time the recorder has begun for certain. Until it has, Android ignores a stop: the
 * microphone stays on, and all later recordings are noise.
 */
const START_TIME = 1000

const END_PATIENCE = 2 * START_TIME

/** The phone has one recorder, and doesn't say which recording has ended. */
let lastEnded: Promise<unknown> = Promise.resolve()

const convertPathBase64 = (path: string) => readLocalFile(path, 'dataAddress')

async function recordOnPhone(isWanted: () => boolean): Promise<Recording | undefined> {
  await Promise.race([lastEnded, delay(END_PATIENCE)])
  // A caller that has given up meanwhile must not start: another may be waiting too, and both would share one recording.
  if (!isWanted())
    return undefined
  const recorder = uni.getRecorderManager()
  const file = new Promise<string>((resolve, reject) => {
    recorder.onStop(({ tempFilePath }) => resolve(tempFilePath))
    recorder.onError(({ errMsg }) => reject(new PlatformFailure(errMsg)))
  })
  lastEnded = file.catch(failure => console.warn('recorder', failure))
  recorder.start({ format: 'mp3', sampleRate: SAMPLE_RATE, numberOfChannels: 1, frameSize: 1280 })
  const begun = delay(START_TIME)
  const stop = () => begun.then(() => recorder.stop())

  return {
    async stop() {
      await stop()
      const dataAddress = await convertPathBase64(await file)
      return new Uint8Array(uni.base64ToArrayBuffer(dataAddress.slice(dataAddress.indexOf(',') + 1)))
    },
    cancel: stop,
  }
}
// #endif

// #ifdef H5
let encoder: Promise<EncodeMp3> | undefined

function loadEncoder(): Promise<EncodeMp3> {
  encoder ??= import('./mp3-encoder').then(({ loadMp3Encoder }) => loadMp3Encoder()).catch((failure) => {
    encoder = undefined
    throw failure
  })
  return encoder
}

async function toMp3(recorded: Blob): Promise<Uint8Array> {
  // Decoding brings the samples to the rate of the context.
  const sound = await new OfflineAudioContext(1, 1, SAMPLE_RATE).decodeAudioData(await recorded.arrayBuffer())
  const encode = await loadEncoder()
  return encode(sound.getChannelData(0), SAMPLE_RATE)
}

async function recordInBrowser(): Promise<Recording> {
  const microphone = await navigator.mediaDevices.getUserMedia({ audio: { channelCount: 1 } })
  const switchOff = () => microphone.getTracks().forEach(track => track.stop())
  try {
    const recorder = new MediaRecorder(microphone)
    const recorded = new Promise<Blob>(resolve => recorder.ondataavailable = ({ data }) => resolve(data))
    recorder.start()

    function end() {
      recorder.stop()
      switchOff()
    }
    return {
      stop() {
        end()
        return recorded.then(toMp3)
      },
      cancel: end,
    }
  }
  catch (failure) {
    switchOff()
    throw failure
  }
}
// #endif

/** Fetches ahead what a recording will need. */
export function prepareRecorder(): void {
  // #ifdef H5
  loadEncoder().catch(failure => console.warn('recorder', failure))
  // #endif
}

/** Rejects when there is no microphone to be had. Resolves with nothing when nobody wants it any more. */
export function startRecording(isWanted = () => true): Promise<Recording | undefined> {
  // #ifdef APP-PLUS
  return recordOnPhone(isWanted)
  // #endif
  // #ifdef H5

  return recordInBrowser()
  // #endif
}
