import { describe, expect, it } from 'vitest'
import { recordRoutes } from '../system/recordRoutes'
import { Refusal } from './envelope'
import { containedIn, equalTo, Records, treeOf } from './records'

interface Shop { id: string, name: string, debt: number, isStop: boolean }

function shops() {
  const rows: Shop[] = [
    { id: '1', name: '阳光超市', debt: 90, isStop: false },
    { id: '2', name: '江边烧烤', debt: 1000, isStop: true },
    { id: '3', name: '阳光食堂', debt: 200, isStop: false },
  ]
  return new Records(rows, {
    filters: { keywords: containedIn('name'), status: equalTo('isStop'), ids: equalTo('id') },
    sorts: { debt: shop => shop.debt },
  })
}

const ids = (rows: Shop[]) => rows.map(({ id }) => id).join('')

describe('a collection of records', () => {
  it.each([
    ['everything for empty filters', { keywords: '', status: null, ids: [] }, '123'],
    ['a searched text', { keywords: '阳光' }, '13'],
    ['false as a value', { status: false }, '13'],
    ['any of a list, numbers too', { ids: [2, '3'] }, '23'],
    ['all filters at once', { keywords: '阳光', ids: ['1', '2'] }, '1'],
  ])('filters by %s', (_, data, found) => {
    expect(ids(shops().page({ data }).records)).toBe(found)
  })

  it('sorts numbers by value, and only by known columns', () => {
    const sorted = (column: string, asc: boolean) => shops().page({ page: { orders: [{ column, asc }] } })
    expect(ids(sorted('debt', true).records)).toBe('132')
    expect(ids(sorted('debt', false).records)).toBe('231')
    expect(() => sorted('constructor', true)).toThrow(Refusal)
  })

  it('pages what it found', () => {
    const page = shops().page({ page: { current: 2, size: 2 } })
    expect(page).toMatchObject({ records: [{ id: '3' }], total: 3, pages: 2 })
  })

  it('changes a known record in place and puts a new one on top', () => {
    const records = shops()
    records.save({ id: '3', debt: 0 })
    expect(records.rows[2]).toEqual({ id: '3', name: '阳光食堂', debt: 0, isStop: false })
    const { id } = records.save({ name: '新店' })
    expect(id).toMatch(/^\d{19}$/)
    expect(records.rows.map(({ name }) => name)).toEqual(['新店', '阳光超市', '江边烧烤', '阳光食堂'])
  })
})

it('deletes what is there and tells which was not', async () => {
  const records = shops()
  const routes = recordRoutes(() => records, { delete: '/shop/delete' })
  const response = await routes.request('/shop/delete', { method: 'POST', body: JSON.stringify([{ id: '2' }, { id: '9' }]) })
  expect(await response.json()).toMatchObject({ result: [{ handleFlag: true }, { handleFlag: false }] })
  expect(ids(records.rows)).toBe('13')
  // Somebody else's form was still open.
  expect(() => records.save({ id: '2', name: '江边烧烤' })).toThrow(Refusal)
  expect(ids(records.rows)).toBe('13')
})

it('nests records under their parents', () => {
  const [root] = treeOf([{ id: 'b', parentId: 'a' }, { id: 'a' }, { id: 'c', parentId: 'b' }])
  expect(root).toMatchObject({
    id: 'a',
    isExtremity: 0,
    children: [{ id: 'b', children: [{ id: 'c', treeLevel: 3, fullPath: '/a/b/c', isExtremity: 1 }] }],
  })
})
