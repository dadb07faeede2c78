import { expect, it } from 'vitest'
import { entryObjection } from './entry-objection'

const word = { type: 'string', minLength: 2, maxLength: 10 }
const rate = { type: 'number', precision: 2, minimum: 0, maximum: 100 }

it.each([
  ['', word, '请输入'],
  ['损', word, '输入长度为2-10之间'],
  ['包装破损', word, ''],
  ['𠮷野', word, ''],
  ['1.234', rate, '输入2位小数'],
  ['120', rate, '输入范围为0-100之间'],
  ['99.5', rate, ''],
  ['十三', rate, '请输入数字'],
  ['损', { type: 'string' }, ''],
  ['2024-02-30', { type: 'date' }, ''],
  ['任意', undefined, ''],
])('judges "%s" by %o', (text, schema, objection) => {
  expect(entryObjection(text, schema)).toBe(objection)
})
