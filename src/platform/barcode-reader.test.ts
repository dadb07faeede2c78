import { BarcodeFormat, DataMatrixWriter } from '@zxing/library'
import { expect, it } from 'vitest'
import { ean13, qr } from '../../tests/support/fake-camera'
import { readCode } from './barcode-reader'

/** A row of a code from the widths of its bars and gaps. */
function bars(widths: string): boolean[] {
  return [...widths].flatMap((width, place) => Array.from({ length: Number(width) }, () => place % 2 === 0))
}

function striped(widths: string): boolean[][] {
  return Array.from({ length: 30 }, () => bars(widths))
}

function dataMatrix(text: string): boolean[][] {
  const matrix = new DataMatrixWriter().encode(text, BarcodeFormat.DATA_MATRIX, 0, 0)
  return Array.from({ length: matrix.getHeight() }, (_, y) =>
    Array.from({ length: matrix.getWidth() }, (_, x) => matrix.get(x, y)))
}

/** What a camera sees: the code on white paper, each of its squares three pixels wide. */
function photo(code: boolean[][]) {
  const margin = 12
  const width = (code[0].length + 2 * margin) * 3
  const height = (code.length + 2 * margin) * 3
  const pixels = new Uint32Array(width * height).map((_, pixel) => {
    const x = Math.floor(pixel % width / 3) - margin
    const y = Math.floor(pixel / width / 3) - margin
    return code[y]?.[x] ? 0xFF000000 : 0xFFFFFFFF
  })
  return { data: new Uint8ClampedArray(pixels.buffer), width, height }
}

const PDF417 = [
  '811111133111113651111251313122235121114251111152711311121',
  '811111134111131541131115421132312216311151111125711311121',
  '811111131111124612211532324111321236112111111345711311121',
].flatMap(row => [row, row, row, row]).map(bars)

it.each([
  ['QR', 0, '订单 XS-01', qr('订单 XS-01')],
  ['EAN-13', 1, '6901234567892', ean13('6901234567892')],
  ['EAN-8', 2, '96385074', striped('1113112111414111213111111231321113121132111')],
  ['Data Matrix', 4, 'CK-204', dataMatrix('CK-204')],
  ['Code 128', 10, 'CK-204', striped('2112141313211123311221322232111231222212312132122331112')],
  ['ITF', 11, '16901234567893', striped('11113113131131113113331131131111333131131113311333111113111133311333113111311')],
  ['PDF417', 13, 'PDF417', PDF417],
])('reads %s', (_, type, code, modules) => {
  expect(readCode(photo(modules))).toEqual({ type, code })
})

it('finds nothing on white paper', () => {
  expect(readCode(photo([[false]]))).toBeUndefined()
})
