import { expect, it } from 'vitest'
import { fitInto, qualityFor } from './redraw'

const screen = { width: 390, height: 844 }

it.each([
  ['a wide picture', { width: 4680, height: 3376 }, { width: 390, height: 281 }],
  ['a tall picture', { width: 1000, height: 4000 }, { width: 211, height: 844 }],
  ['the screen\'s own shape', { width: 1170, height: 2532 }, screen],
  ['a panorama', { width: 50000, height: 20 }, { width: 390, height: 1 }],
])('fits %s into the screen', (_, picture, size) => {
  expect(fitInto(screen, picture)).toEqual(size)
})

it.each([
  ['within the limit', 100, 1],
  ['twice the limit', 200, 0.5],
  ['25 times the limit', 2500, 0.8],
])('compresses a picture %s', (_, size, quality) => {
  expect(qualityFor(size, 100, 0.8)).toBe(quality)
})
