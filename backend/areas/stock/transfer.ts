import type { Action } from '../../bills/billType'
import type { Posting } from '../../ledger/ledger'
import type { Tenant } from '../../system/tenants'
import type { Kept } from './lines'
import type { WantedLine } from '@/api/bill'
import type { DispatchBill } from '@/api/dispatch'
import type { StockLine } from '@/api/stockModel'
import { groupBy, omit, pick } from 'es-toolkit'
import { CATS } from '../../../src/common/config/bills'
import { billType } from '../../bills/billType'
import { requireLines, shortages } from '../../bills/checks'
import { copiedGoods, negated, reversedGoods } from '../../bills/copies'
import { withNames } from '../../bills/headers'
import { CANCELLED, DRAFT, EFFECTIVE, REVERSAL, REVERSED, SAVED } from '../../bills/states'
import { usualActions } from '../../bills/usualActions'
import { rounded, sumOf, times } from '../../kit/amounts'
import { Refusal } from '../../kit/envelope'
import { equalTo } from '../../kit/records'
import { OUT, stockPostings } from '../../ledger/stock'
import { goodsOf } from '../../master/goods'
import { pricesOf } from '../../master/prices'
import { warehousesOf } from '../../master/warehouses'
import { dictText } from '../../system/dictionaries'
import { setupOf } from '../../system/setup'
import { byWords, lineAtCost } from './lines'

export type Transfer = Kept<DispatchBill>

export const TO_BE_SENT = 10
export const ON_ITS_WAY = 20
export const RECEIVED = 30

const PURCHASE_PRICE = '1'
const WHOLESALE_PRICE = '3'

/** A line with the prices for both types of transfer: 同价调拨 shows the purchase price for reference, 变价调拨 starts from the wholesale price. */
export function transferLine(tenant: Tenant, wanted: WantedLine): StockLine {
  const line = lineAtCost(tenant, wanted)
  const prices = pricesOf(goodsOf(tenant).find(line.goodsId))
  const [samePriceList, changePriceList] = [PURCHASE_PRICE, WHOLESALE_PRICE].map(type =>
    prices.filter(({ fixedPricetypeId }) => fixedPricetypeId === type).map(price => pick(price, ['unitType', 'price', 'pricetypeName'])))
  const [same, changed] = [samePriceList, changePriceList].map(list => list.find(({ unitType }) => unitType === line.unitType))
  return {
    ...line,
    unitPrice: '',
    unitAmount: '',
    refPurchasePrice: same?.price,
    samePriceList,
    samePrice: same?.price,
    samePriceSource: same?.pricetypeName,
    samePriceAmount: times(2, same?.price, line.unitQuantity),
    changePriceList,
    changePrice: changed?.price,
    changePriceSource: changed?.pricetypeName,
    changePriceAmount: times(2, changed?.price, line.unitQuantity),
  }
}

function complete(bill: Transfer, tenant: Tenant): Transfer {
  const nameOf = (id?: string) => warehousesOf(tenant).rows.find(warehouse => warehouse.id === id)?.name
  const costAmount = rounded(sumOf(bill.billDetail, ({ costAmount }) => costAmount))
  return {
    ...withNames(tenant, bill),
    billDetail: bill.billDetail.map(line => ({ ...line, warehouseId: bill.outWarehouseId })),
    outWarehouseName: nameOf(bill.outWarehouseId),
    inWarehouseName: nameOf(bill.inWarehouseId),
    allocateTypeChs: dictText('allocate_type', bill.allocateType),
    dispatchState: [DRAFT, SAVED].includes(bill.billState) ? TO_BE_SENT : bill.dispatchState,
    costAmount,
    allocateAmount: bill.allocateType ? rounded(sumOf(bill.billDetail, ({ unitAmount }) => unitAmount)) : costAmount,
  }
}

/** The batches that leave one warehouse are those that reach the other. */
function postings({ billDetail, inWarehouseId = '', dispatchState }: Transfer, tenant: Tenant): Posting[] {
  return stockPostings(tenant, billDetail, OUT).flatMap((out): Posting[] => [
    { ...out, holdsWhileOpen: true },
    { ...out, book: dispatchState === RECEIVED ? 'stock' : 'transit', of: inWarehouseId, amount: -out.amount },
  ])
}

function checkHeader({ outWarehouseName, inWarehouseName, outWarehouseId, inWarehouseId, allocateType }: Transfer, { tenant }: { tenant: Tenant }): void {
  if (!outWarehouseName || !inWarehouseName)
    throw new Refusal('请选择调出仓库和调入仓库')
  if (outWarehouseId === inWarehouseId)
    throw new Refusal('调出仓库不能与调入仓库相同')
  if (allocateType && !setupOf(tenant).enablePrichgDispatch)
    throw new Refusal('未开启变价调拨')
}

const usual = usualActions<Transfer>('bill:dispatch')
const where = (state: number) => ({ dispatchState }: Transfer) => dispatchState === state

function sending(code: number, name: string, dispatchState: number): Action<Transfer> {
  return { ...usual.active, code, name, changes: { billState: EFFECTIVE, dispatchState } }
}

/** The list's totals count saved and effective transfers by how far their goods are, all others by the state of the bill. */
function stateName({ billState, dispatchState }: Transfer): string {
  return ([SAVED, EFFECTIVE].includes(billState) ? dictText('dispatch_state', dispatchState) : dictText('bill_state', billState)) ?? ''
}

export const transfer = billType<Transfer>({
  cat: CATS.DISPATCH,
  prefix: 'DB',
  calls: ['list', 'write', 'copy', 'complete', 'batches', 'print'],
  states: { [DRAFT]: 'idle', [SAVED]: 'holds', [EFFECTIVE]: 'counts', [REVERSED]: 'counts', [REVERSAL]: 'counts', [CANCELLED]: 'idle' },
  actions: {
    ...pick(usual, ['new', 'copy', 'park', 'cancel', 'print', 'read']),
    'save': { ...usual.save, from: [DRAFT, SAVED] },
    'send': sending(75, '发货', ON_ITS_WAY),
    'sendAndReceive': sending(77, '发货并收货', RECEIVED),
    'cancel/send': { ...usual.inactive, code: 97, name: '取消发货', isOffered: where(ON_ITS_WAY) },
    'receive': { ...usual.inactive, code: 76, name: '收货', changes: { dispatchState: RECEIVED }, isOffered: where(ON_ITS_WAY) },
    'inactive': { ...usual.inactive, isOffered: where(RECEIVED) },
    'red': { ...usual.red, isOffered: where(RECEIVED) },
  },
  start: () => ({ allocateType: 0 }),
  line: transferLine,
  complete,
  checks: [requireLines, checkHeader, ({ id, billDetail }, { tenant, stage }) => stage === 'effect' ? shortages(tenant, id, billDetail) : []],
  postings,
  // The app gets the prices of other units with the goods on offer, but not with the lines of a stored bill.
  detail: bill => ({ ...bill, billDetail: bill.billDetail.map(line => omit(line, ['samePriceList', 'changePriceList']) as StockLine) }),
  copy: bill => ({ ...copiedGoods(bill) as Partial<Transfer>, ...pick(bill, ['outWarehouseId', 'inWarehouseId', 'allocateType']) }),
  reverse: (bill, tenant) => ({
    billDetail: (reversedGoods(bill, tenant).billDetail as StockLine[]).map(line => ({ ...line, referenceUnitAmount: negated(line.referenceUnitAmount) })),
  }),
  filters: () => ({
    keywords: byWords(),
    dispatchState: equalTo('dispatchState'),
    outWarehouseIds: equalTo('outWarehouseId'),
    inWarehouseIds: equalTo('inWarehouseId'),
    allocateTypeList: equalTo('allocateType'),
    beginBillAmount: ({ allocateAmount = 0 }, least) => allocateAmount >= Number(least),
    endBillAmount: ({ allocateAmount = 0 }, most) => allocateAmount <= Number(most),
  }),
  list: {
    sorts: { allocateAmount: ({ allocateAmount }) => allocateAmount },
    totals: found => ({
      billStateAggr: Object.entries(groupBy(found, stateName)).map(([billStateName, bills]) => ({
        billStateName,
        billStateCount: bills.length,
        billStateAmount: rounded(sumOf(bills, ({ allocateAmount }) => allocateAmount)),
      })),
    }),
  },
})
