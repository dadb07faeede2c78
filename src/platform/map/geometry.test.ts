import { expect, it } from 'vitest'
import { fitView, pointAlong, pointOf } from './geometry'

const at = (latitude: number, longitude: number) => ({ latitude, longitude })
const near = (latitude: number, longitude: number) => ({ latitude: expect.closeTo(latitude, 4), longitude: expect.closeTo(longitude, 4) })

it.each([
  [{ latitude: '28.19', longitude: 112.98 }, at(28.19, 112.98)],
  [{ latitude: 0, longitude: '0' }, at(0, 0)],
  [{ latitude: null, longitude: 112.98 }, undefined],
  [{ latitude: '', longitude: '' }, undefined],
  [{}, undefined],
])('reads the place of %j', (record, point) => {
  expect(pointOf(record)).toEqual(point)
})

it.each([
  // A tenth of a degree eastwards is 146 px at scale 11 and 291 px at 12; 262 px are free.
  ['by the width', [at(28.2, 112.9), at(28.2, 113)], { ...near(28.2, 112.95), scale: 11 }],
  // Northwards it is 661 px at scale 13; 672 px are free.
  ['by the height', [at(28.15, 113), at(28.25, 113), at(28.2, 113.001)], { ...near(28.2, 113.0005), scale: 13 }],
  ['no closer than a street', [at(28.2, 113)], { ...near(28.2, 113), scale: 17 }],
])('fits the view %s', (_, points, view) => {
  expect(fitView(points, { width: 390, height: 800 })).toEqual(view)
})

it('follows a path at an even pace, however its points are spread', () => {
  const path = [at(0, 0), at(0, 0.001), at(0, 0.001), at(0, 0.01), at(0.01, 0.01)]
  expect([0, 0.25, 0.75, 1].map(share => pointAlong(path, share))).toEqual([near(0, 0), near(0, 0.005), near(0.005, 0.01), near(0.01, 0.01)])
  expect(pointAlong([at(1, 2)], 0.5)).toEqual(at(1, 2))
})
