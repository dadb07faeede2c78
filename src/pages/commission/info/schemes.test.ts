import type { CommissionLine } from '@/api/commission'
import { expect, it } from 'vitest'
import { schemesOf } from './schemes'

function row(schemaId: string, own: Partial<CommissionLine>): CommissionLine {
  return { schemaId, schemaName: schemaId, rowDataType: 0, goodsName: '橙汁', billNo: 'XS1', saleQuantity: 3, saleSettleAmount: 20, ...own }
}

it('groups rows by scheme in their own order, and reads each by its base', () => {
  const schemes = schemesOf([
    row('9', { commBaseTypeName: '按数量', commAmount: 5 }),
    row('1', { commBaseType: '4' }),
    row('9', { rowDataType: 1, commAmount: '12.50' }),
    row('1', { rowDataType: '1', commAmount: 0.004 }),
    row('1', { rowDataType: '1', commAmount: 0.004, saleSettleAmount: null }),
  ])
  expect(schemes.map(({ id, commission, columns, lines }) => [id, commission, columns, lines.map(({ title, figure }) => `${title} ${figure}`)])).toEqual([
    ['9', 12.5, ['商品/单据', '数量'], ['橙汁 3', '合计 3']],
    ['1', 0, ['单据', '结算金额'], [' ¥20', '合计 ¥20', '合计 ¥0']],
  ])
})
