import type { ComponentPublicInstance } from 'vue'
import { delay } from 'es-toolkit'
import { shallowRef } from 'vue'
import { systemInfo } from '@/platform/system'

interface Size {
  width: number
  height: number
}

interface Drawing {
  path: string
  quality: number
  /** The text of the dark band along the lower edge; no band without one, an empty band for an empty one. */
  band?: string
}

/** A picture that stands on the page, out of sight, until its size is known. */
interface Measured {
  path: string
  loaded: (event: Event) => void
  failed: (event: Event) => void
}

const BAND = { height: 40, margin: 12, fontSize: 16, spare: 80 }

/** How long the canvas needs to take a new size before it can be drawn on, in ms. */
const SETTLE = 200

/** How long redrawing a picture may take, in ms. On a page that has been closed, the canvas never calls back. */
const PATIENCE = 10_000

/** The largest size of a picture that shows whole on a screen. */
export function fitInto(screen: Size, { width, height }: Size): Size {
  return width / screen.width > height / screen.height
    ? { width: screen.width, height: Math.max(1, Math.floor(screen.width * height / width)) }
    : { width: Math.max(1, Math.floor(screen.height * width / height)), height: screen.height }
}

/** The JPEG quality that brings a picture down to about `limit` bytes. */
export function qualityFor(size: number, limit: number, lowest: number): number {
  return size > limit ? Number((limit / size).toFixed(1)) || lowest : 1
}

/**
 * Draws pictures anew on a canvas of the component, so that none is sent in the size in which the
 * camera took it.
 */
export function useRedraw(canvasId: string, component: ComponentPublicInstance | null, resize: (size: Size) => void) {
  const { screenWidth, screenHeight, pixelRatio } = systemInfo()
  const screen = { width: screenWidth, height: screenHeight }

  const measured = shallowRef<Measured>()

  /** Width and height of a picture as the page shows it. In the file, which a phone would measure, an upright picture may lie on its side. */
  function measure(path: string): Promise<Size> {
    return new Promise<Size>((resolve, failed) => {
      measured.value = { path, loaded: event => resolve((event as CustomEvent<Size>).detail), failed }
    }).finally(() => measured.value = undefined)
  }

  function draw({ width, height }: Size, { path, band }: Drawing): Promise<void> {
    const context = uni.createCanvasContext(canvasId, component)
    context.setFillStyle('#FFFFFF')
    context.fillRect(0, 0, width, height)
    context.drawImage(path, 0, 0, width, height)
    if (band !== undefined) {
      context.setGlobalAlpha(0.3)
      context.setFillStyle('#000000')
      context.fillRect(0, height - BAND.height, width, BAND.height)
      context.setGlobalAlpha(1)
      context.setFillStyle('#FFFFFF')
      context.setFontSize(BAND.fontSize)
      context.fillText(band, BAND.margin, height - BAND.margin, width - BAND.spare)
    }
    return new Promise(resolve => context.draw(false, () => resolve()))
  }

  function save(size: Size, quality: number): Promise<string> {
    return new Promise((success, fail) => uni.canvasToTempFilePath({
      canvasId,
      ...size,
      destWidth: size.width * pixelRatio,
      destHeight: size.height * pixelRatio,
      fileType: 'jpg',
      quality,
      success: ({ tempFilePath }) => success(tempFilePath),
      fail,
    }, component))
  }

  /** Returns the path of the new picture. */
  async function redraw(drawing: Drawing): Promise<string> {
    const size = fitInto(screen, await measure(drawing.path))
    resize(size)
    await delay(SETTLE)
    await draw(size, drawing)
    return save(size, drawing.quality)
  }

  return {
    measured,
    redraw: (drawing: Drawing) => Promise.race([
      redraw(drawing),
      delay(PATIENCE).then(() => Promise.reject(new Error('canvas'))),
    ]),
  }
}
