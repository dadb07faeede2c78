import type { Offer } from './offer'
import type { Line } from '@/api/bill'
import { expect, it } from 'vitest'
import { stayingLines, withStaying } from './staying'

const line = (id: string, fields: Partial<Line> = {}) => ({ id, unitType: 1, quantity: 12, ...fields }) as Line
const sourceOf = ({ busiOrderGoodsId }: Line) => busiOrderGoodsId

it('keeps what was set on the lines that nobody has changed since, and a gift with its own', () => {
  const sources = [line('juice'), line('beer'), line('glass', { parentId: 'beer' }), line('tea'), line('milk')]
  const offers = sources.map(source => ({ source }) as Offer)
  const held = new Map(['juice', 'beer', 'glass', 'milk'].map(id => [id, line(`my ${id}`, { busiOrderGoodsId: id, unitPrice: 1.23 })]))
  const taken = [line('juice'), line('beer'), line('glass', { quantity: 6 }), line('tea')]

  const staying = stayingLines(offers, taken, ({ id }) => held.get(id))
  expect([...staying.keys()]).toEqual(['juice'])

  const beside = line('water', { unitPrice: 9.9 })
  const made = ['beer', 'glass', 'tea'].map(id => line(`new ${id}`, { busiOrderGoodsId: id }))
  expect(withStaying([...held.values(), beside], taken, staying, made, sourceOf)).toEqual([held.get('juice'), ...made, beside])
})
