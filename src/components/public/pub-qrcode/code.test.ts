import type { BinaryBitmap } from '@zxing/library'
import { BitMatrix, QRCodeReader } from '@zxing/library'
import { expect, it } from 'vitest'
import { encode, layOut } from './code'

it.each([
  'https://pay.example/order?id=1234567890123456789&sum=12.50',
  '收款：张三百货（一店）😀 50%',
])('draws a code that a scanner reads as %s', (text) => {
  const picture = new BitMatrix(220, 220)
  for (const { x, y, width, height } of layOut(encode(text), 220, 220))
    picture.setRegion(x, y, width, height)
  const scan = new QRCodeReader().decode({ getBlackMatrix: () => picture } as BinaryBitmap)
  expect(scan.getText()).toBe(text)
})

it('draws all modules alike where they do not divide the box', () => {
  expect(layOut([[true, true], [false, true]], 11, 10)).toEqual([
    { x: 4, y: 3, width: 2, height: 2 },
    { x: 6, y: 3, width: 2, height: 2 },
    { x: 6, y: 5, width: 2, height: 2 },
  ])
})
