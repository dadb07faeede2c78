import type { ScannedCode } from './barcodes'
import { BarcodeFormat, BinaryBitmap, DecodeHintType, HybridBinarizer, MultiFormatReader, RGBLuminanceSource } from '@zxing/library'
import { CODE_TYPES } from './barcodes'

const TYPES = new Map([
  [BarcodeFormat.QR_CODE, CODE_TYPES.QR],
  [BarcodeFormat.EAN_13, CODE_TYPES.EAN13],
  [BarcodeFormat.EAN_8, CODE_TYPES.EAN8],
  [BarcodeFormat.DATA_MATRIX, CODE_TYPES.DATAMATRIX],
  [BarcodeFormat.CODE_128, CODE_TYPES.CODE128],
  [BarcodeFormat.ITF, CODE_TYPES.ITF],
  [BarcodeFormat.PDF_417, CODE_TYPES.PDF417],
])

const reader = new MultiFormatReader()
reader.setHints(new Map<DecodeHintType, unknown>([[DecodeHintType.POSSIBLE_FORMATS, [...TYPES.keys()]]]))

/** The code in a picture; most pictures of a camera hold none. */
export function readCode({ data, width, height }: Pick<ImageData, 'data' | 'width' | 'height'>): ScannedCode | undefined {
  const brightness = new RGBLuminanceSource(new Int32Array(data.buffer), width, height)
  try {
    const result = reader.decodeWithState(new BinaryBitmap(new HybridBinarizer(brightness)))
    return { type: TYPES.get(result.getBarcodeFormat())!, code: result.getText() }
  }
  catch {
    return undefined
  }
}
