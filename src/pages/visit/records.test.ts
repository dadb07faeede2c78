import { expect, it } from 'vitest'
import { durationOf } from './records'

it.each([
  [undefined, '0秒'],
  [59, '59秒'],
  [150, '2分钟'],
  [3600, '1小时0分钟'],
  [3700, '1小时1分钟'],
])('writes %s seconds as %s', (seconds, text) => {
  expect(durationOf(seconds).map(({ figure, unit }) => `${figure}${unit}`).join('')).toBe(text)
})
