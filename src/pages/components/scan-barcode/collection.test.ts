import { expect, it } from 'vitest'
import { refuse } from './collection'

const codes = Array.from({ length: 200 }, (_, number) => `code ${number}`)

it.each([
  ['the 200th code', 'new', codes.slice(1), undefined],
  ['the 201st code', 'new', codes, '已达上限，已扫码数量不变'],
  ['a known code', 'code 5', codes.slice(0, 9), '重复扫码'],
  ['a known code when the list is full', 'code 5', codes, '重复扫码'],
])('judges %s', (_, code, scanned, refusal) => {
  expect(refuse(code, scanned)).toBe(refusal)
})
