import { expect, it } from 'vitest'
import { cacheText } from './cache'

it.each([[1023, '1023B'], [1024, '1.0KB'], [1048576, '1.0M']])('writes %d bytes as %s', (bytes, text) => {
  expect(cacheText(bytes)).toBe(text)
})
