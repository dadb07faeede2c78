import type { Action } from '../../bills/billType'
import type { Tenant } from '../../system/tenants'
import type { Kept } from './lines'
import type { StockLine } from '@/api/stockModel'
import type { StockTakingBill } from '@/api/stockTaking'
import { groupBy, pick } from 'es-toolkit'
import { CATS } from '../../../src/common/config/bills'
import { billType } from '../../bills/billType'
import { withNames } from '../../bills/headers'
import { CANCELLED, DRAFT, SAVED } from '../../bills/states'
import { usualActions } from '../../bills/usualActions'
import { rounded, sumOf } from '../../kit/amounts'
import { Refusal } from '../../kit/envelope'
import { equalTo } from '../../kit/records'
import { stockOf } from '../../ledger/stock'
import { goodsOf } from '../../master/goods'
import { dictText } from '../../system/dictionaries'
import { byWords, lineAtCost } from './lines'

export type Count = Kept<StockTakingBill>

export const COMPARED = 9
/** The count has a profit/loss bill, which isn't in effect yet. */
export const GENERATED = 14
export const BOOKED = 15

export const QUICK_ACTIVE = 128
export const QUICK_INACTIVE = 129

const STORED = [SAVED, COMPARED, GENERATED, BOOKED, CANCELLED]

/** The goods that the books say lie in a warehouse. */
export function goodsIn(tenant: Tenant, warehouseId: string): string[] {
  return goodsOf(tenant).rows.map(({ id }) => id).filter(id => stockOf(tenant, id, warehouseId).quantity !== 0)
}

/** The counted quantity of each goods, less that in the books. If the whole warehouse is counted, goods without a line count as 0. */
export function differences(tenant: Tenant, { warehouseId = '', isAll, billDetail, takingNotBillDetail = [] }: Count): StockLine[] {
  const counted = groupBy(billDetail, ({ goodsId }) => goodsId)
  const excluded = new Set(takingNotBillDetail.map(({ goodsId }) => goodsId))
  // Where goods take no part in the count, their flavours don't either.
  const others = isAll ? goodsIn(tenant, warehouseId).filter(id => !excluded.has(id) && !excluded.has(goodsOf(tenant).find(id).mainGoodsId ?? '')) : []
  return [...new Set([...billDetail.map(({ goodsId }) => goodsId), ...others])].map((goodsId) => {
    const stockTakingQuantity = sumOf(counted[goodsId], ({ quantity }) => quantity)
    const unitQuantity = rounded(stockTakingQuantity - stockOf(tenant, goodsId, warehouseId).quantity, 3)
    const line = lineAtCost(tenant, { id: '', goodsId, warehouseId, unitType: 0, unitQuantity })
    return { ...line, stockTakingQuantity, smallUnitName: line.smallUnit }
  })
}

function complete(bill: Count, tenant: Tenant): Count {
  const isAll = ['true', '1'].includes(String(bill.isAll))
  const { compareType = 0 } = bill
  return {
    ...withNames(tenant, bill),
    billDetail: bill.billDetail.map(line => ({ ...line, billId: bill.id })),
    isAll,
    isAllChs: dictText('is_all', isAll),
    compareType,
    compareTypeChs: dictText('compare_type', compareType),
  }
}

function check({ warehouseName, isAll, billDetail }: Count): void {
  if (!warehouseName)
    throw new Refusal('请选择盘点仓库')
  if (!isAll && !billDetail.length)
    throw new Refusal('请选择要盘点的商品')
}

const usual = usualActions<Count>('bill:inventory')

/** An action that a count offers but doesn't do itself: the profit/loss bill does it, or a route of its own in `routes.ts`. */
function onDifferences(code: number, name: string, from: number[], right = 'bill:inventory:profit:loss:save'): Action<Count> {
  return { code, name, right, from }
}

export const count = billType<Count>({
  cat: CATS.INVENTORY,
  prefix: 'PD',
  calls: ['list', 'write', 'complete', 'costs', 'print'],
  answers: { create: ['billId', 'tblActions'], save: ['billId', 'billNo'] },
  states: Object.fromEntries([DRAFT, ...STORED].map(state => [state, 'idle'])),
  stateNames: { [COMPARED]: '已比对', [GENERATED]: '已生成盈亏', [BOOKED]: '盈亏已生效' },
  waiting: { [SAVED]: '已保存未比对', [COMPARED]: '已比对未生成盈亏' },
  actions: {
    ...pick(usual, ['park', 'cancel']),
    'new': { ...usual.new, from: [DRAFT, ...STORED], screens: ['tbList'] },
    'read': { ...usual.read, from: STORED },
    'save': { ...usual.save, from: [DRAFT, SAVED] },
    'compare': { ...usual.save, code: 85, name: '盈亏比对', from: [DRAFT, SAVED], changes: { billState: COMPARED }, screens: ['tbListRow', 'tbView', 'tbEdit'] },
    'rescind/compare': { ...usual.save, code: 81, name: '取消比对', from: [COMPARED], changes: { billState: SAVED } },
    'viewComparison': { ...usual.read, code: 88, name: '查看比对', from: [COMPARED] },
    'viewDifferences': onDifferences(87, '查看盈亏', [GENERATED, BOOKED], 'bill:inventory:profit:loss:query'),
    'cancelDifferences': onDifferences(86, '取消盈亏', [GENERATED]),
    'inactiveDifferences': onDifferences(101, '盈亏单取消生效', [BOOKED]),
    'quickActive': onDifferences(QUICK_ACTIVE, '一键生效', [DRAFT, SAVED]),
    'quickInactive': onDifferences(QUICK_INACTIVE, '一键撤销', [BOOKED]),
  },
  line: lineAtCost,
  complete,
  checks: [check],
  filters: () => ({ keywords: byWords(), isAll: equalTo('isAll'), compareType: equalTo('compareType') }),
})
