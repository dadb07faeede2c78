export interface ScannedCode {
  /** The platform's number for the kind of code. */
  type: number
  code: string
}

/** The numbers that phones use for the kinds of codes that the app reads. */
export const CODE_TYPES = { QR: 0, EAN13: 1, EAN8: 2, DATAMATRIX: 4, CODE128: 10, ITF: 11, PDF417: 13 }
