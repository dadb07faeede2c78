import { expect, it } from 'vitest'
import { getDataByCode, getRealCode, getTextByCode, provinceAndCityDataPlus, regionData, regionDataPlus } from './areas'

it.each([
  ['110101', ['110000', '110100', '110101'], ['北京市', '北京市', '东城区']],
  ['810001', ['810000', '810100', '810001'], ['香港特别行政区', '辖区', '中西区']],
  ['820008', ['820000', '820100', '820008'], ['澳门特别行政区', '辖区', '圣方济各堂区']],
])('leads to district %s in three steps', (code, path, names) => {
  expect(getRealCode(code, 3)).toEqual(path)
  expect(path.map(getTextByCode)).toEqual(names)
})

it('knows no path to a code of another level, and no name for a foreign one', () => {
  expect([getRealCode('110100', 3), getRealCode('999999', 3)]).toEqual([[], []])
  expect([getTextByCode('999999'), getTextByCode('')]).toEqual(['', ''])
})

it('reaches a district from every city, so that every choice can be completed', () => {
  const unfinished = regionData.flatMap(({ children = [] }) => children).filter(city => !city.children?.length)
  expect(unfinished).toEqual([])
  expect(regionData.every(({ children }) => children?.length)).toBe(true)
})

it('lists places in the order of their codes, and "全部" first where it is offered', () => {
  const provinces = getDataByCode('86').map(({ value }) => value)
  expect(provinces).toEqual([...provinces].sort())
  const all = { value: '', label: '全部' }
  const [first, beijing] = regionDataPlus
  expect([first, beijing.children?.[0], beijing.children?.[1].children?.[0]]).toEqual([all, all, all])
  expect(provinceAndCityDataPlus[1].children).toEqual([all, { value: '110100', label: '北京市' }])
})
