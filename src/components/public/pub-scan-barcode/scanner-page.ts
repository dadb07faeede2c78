import type { AnsweringPage } from '@/composables/useHandOver'
import type { ScannedCode } from '@/platform/scanner'

/** A code, or after a continuous scan only the list of codes. */
export type ScanResult = ScannedCode & { scanList: string[] }

interface ScanWish {
  /** Collects codes until the user ends it. */
  continuousScan: boolean
  /** The page that takes the scanner's place after that. */
  backUrl: string
}

export const SCANNER_PAGE: AnsweringPage<ScanWish, Partial<ScanResult>> = {
  page: '/pages/components/scan-barcode/index',
  event: 'ScanBarcodeSuccessCallback',
}
