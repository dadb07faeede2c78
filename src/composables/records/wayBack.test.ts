import type { SelectorParams } from '../selector/params'
import { expect, it } from 'vitest'
import { additionUrl } from '../selector/params'
import { wayAfterAddition } from './wayBack'

const SELECTOR = 'pages/components/customer/index'
const STACK = ['pages/home/index', 'pages/bill', SELECTOR, 'pages/form']

it.each<[SelectorParams, string | number]>([
  [{ backLevel: 2 }, 2],
  [{ backLevel: 0, destUrl: '/pages/bill' }, 2],
  [{ backLevel: 0, destUrl: '/pages/elsewhere' }, 1],
  [{ backLevel: 2, destType: 'navigate', destUrl: '/pages/goods', destParams: { title: 'A&B' } }, '/pages/goods?params=%7B%22title%22%3A%22A%26B%22%7D'],
  [{ destType: 'navigate', destUrl: '/pages/goods', destParams: '17', destParamsName: 'id' }, '/pages/goods?id=17'],
])('leads a form that was opened for %j to %j', (params, way) => {
  const address = Object.fromEntries(new URLSearchParams(additionUrl('/pages/form', SELECTOR, params).split('?')[1]))
  expect(wayAfterAddition(address, STACK)).toBe(way)
})
