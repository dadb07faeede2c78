import { expect, it } from 'vitest'
import { customerPins, trackEnds } from './markers'

const place = { latitude: 28.2, longitude: 113 }

it('pins the customers who have a place, each under his name', () => {
  const names = ['好邻居便利', '大学城超市第一店', '开福区机关幼儿园食堂']
  const pins = customerPins([{ name: '老街小吃', latitude: null, longitude: null }, ...names.map(name => ({ name, ...place }))])
  expect(pins.map(({ label }) => [label?.text, label?.x])).toEqual([['好邻居便利', -40], ['大学城超市第一店', -64], ['开福区机关幼儿园...', -56]])
})

it.each([
  [0, false, []],
  [1, false, ['start']],
  [2, true, ['start']],
  [2, false, ['start', 'end']],
])('marks the ends of a track of %i points (today: %s)', (length, isToday, ends) => {
  expect(trackEnds(Array.from({ length }, () => place), isToday).map(({ id }) => id)).toEqual(ends)
})
