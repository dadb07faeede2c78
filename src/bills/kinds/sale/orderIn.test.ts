import type { Bill, Line, SaleOrder } from '@/api/bill'
import { expect, it } from 'vitest'
import { saleAgainst } from './orderIn'

const from = (id: string) => saleAgainst({ id, busiType: 1 } as SaleOrder, { billDetail: [] as Line[] } as Bill)

it('begins without the goods that were chosen for the order before', () => {
  from('1').billDetail.push({ id: 'line' } as Line)
  expect(from('2').billDetail).toEqual([])
})
