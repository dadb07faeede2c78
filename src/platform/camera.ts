import type { Scanner, ScannerEvents } from './scanner-types'
import { delay } from 'es-toolkit'

/** Milliseconds between two pictures: the page can do nothing else while one is read. */
const PAUSE = 80

/** Enough for the thin bars of an EAN code held at arm's length, and read in a moment. */
const WIDTH = 960

/** A browser's scanner: its camera in an element of the page, read picture by picture. */
export function openCamera(place: HTMLElement, { onCode, onFailure }: ScannerEvents): Scanner {
  const video = document.createElement('video')
  Object.assign(video, { muted: true, playsInline: true })
  Object.assign(video.style, { width: '100%', height: '100%', objectFit: 'cover' })
  place.append(video)

  const picture = document.createElement('canvas')
  const context = picture.getContext('2d', { willReadFrequently: true })!
  let isLooking = false
  let isClosed = false

  const camera = askForCamera()
  // The library that reads codes is large, and most who open the web build never scan.
  Promise.all([import('./barcode-reader'), camera]).then(([{ readCode }, stream]) => {
    video.srcObject = stream
    return watch(readCode)
  }).catch((failure) => {
    console.warn('camera', failure)
    if (!isClosed)
      onFailure()
  })

  async function watch(readCode: typeof import('./barcode-reader').readCode) {
    let seen: string | undefined
    for (;;) {
      // A browser stops the film when the page was out of sight.
      if (video.paused)
        await video.play()
      const found = isLooking && readCode(takePicture())
      // A blurred picture can be taken for another code, but hardly twice for the same one.
      if (found && found.code === seen) {
        isLooking = false
        onCode(found)
      }
      else if (found) {
        seen = found.code
      }
      await delay(PAUSE)
      if (isClosed)
        return
    }
  }

  function takePicture() {
    const scale = Math.min(1, WIDTH / video.videoWidth)
    picture.width = video.videoWidth * scale
    picture.height = video.videoHeight * scale
    context.drawImage(video, 0, 0, picture.width, picture.height)
    return context.getImageData(0, 0, picture.width, picture.height)
  }

  return {
    start: () => void (isLooking = true),
    stop: () => void (isLooking = false),
    async light(on) {
      try {
        const [track] = (await camera).getVideoTracks()
        await track.applyConstraints({ advanced: [{ torch: on } as MediaTrackConstraintSet] })
        return (track.getSettings() as { torch?: boolean }).torch === on
      }
      catch {
        return false
      }
    },
    // In a browser the page draws its controls itself.
    draw() {},
    close() {
      isClosed = true
      camera.then(stream => stream.getTracks().forEach(track => track.stop()), () => {})
      video.remove()
    },
  }
}

async function askForCamera(): Promise<MediaStream> {
  if (!navigator.mediaDevices)
    throw new Error('browsers offer a camera to secure addresses only')
  return navigator.mediaDevices.getUserMedia({ video: { facingMode: 'environment', width: { ideal: 1280 } } })
}
