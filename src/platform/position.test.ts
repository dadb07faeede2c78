import { expect, it } from 'vitest'
import { toGcj02 } from './position'

it('shifts a GPS position in mainland China to where the maps have it', () => {
  const { latitude, longitude } = toGcj02({ latitude: 39.915, longitude: 116.404 })
  expect(latitude).toBeCloseTo(39.91640428150164, 9)
  expect(longitude).toBeCloseTo(116.41024449916938, 9)
})

it('leaves other places where they are', () => {
  const paris = { latitude: 48.8566, longitude: 2.3522 }
  expect(toGcj02(paris)).toEqual(paris)
})
