import type { ScannedCode } from './barcodes'

export interface Scanner {
  /** Looks for the next code; the scanner stops after each one. */
  start: () => void
  stop: () => void
  /** Answers whether the lamp obeyed: few computers have one. */
  light: (on: boolean) => Promise<boolean>
  /** Draws the controls that the page shows over the camera. */
  draw: (controls: Control[]) => void
  close: () => void
}

export interface ScannerEvents {
  onCode: (found: ScannedCode) => void
  /** There is no camera, or it may not be used. */
  onFailure: () => void
  onTap: (control: string) => void
}

/** Lengths with a unit: px, or % of what the box lies in. */
export type Box = Record<'top' | 'left' | 'width' | 'height', string>

/** A control over the camera, described so that a phone and a browser draw the same. */
export interface Control {
  id: string
  box: Box
  frame?: { color: string, borderColor: string, radius: string }
  picture?: { src: string, box: Box }
  texts: { text: string, color: string, size: string, box: Box }[]
}
