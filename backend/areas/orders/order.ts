import type { BillType, Step } from '../../bills/billType'
import type { Posting } from '../../ledger/ledger'
import type { Tenant } from '../../system/tenants'
import type { StoredOrder } from './progress'
import { pick } from 'es-toolkit'
import { CATS } from '../../../src/common/config/bills'
import { billType } from '../../bills/billType'
import { requireLines, shortages } from '../../bills/checks'
import { copiedGoods } from '../../bills/copies'
import { APPROVED, CANCELLED, DRAFT, EFFECTIVE, SAVED } from '../../bills/states'
import { ACTION, usualActions, withoutPaths } from '../../bills/usualActions'
import { rounded, sumOf, times } from '../../kit/amounts'
import { Refusal } from '../../kit/envelope'
import { equalTo } from '../../kit/records'
import { COMMON } from '../../ledger/balances'
import { goodsOf } from '../../master/goods'
import { priceOf } from '../../master/prices'
import { dictText } from '../../system/dictionaries'
import { checkSums, requireCustomer } from '../sale/checks'
import { isPrepaid, ON_ACCOUNT, placeOf } from '../sale/money'
import { checkBalances, checkPayments } from '../sale/paymentChecks'
import { lineForCustomer, withSaleFigures } from '../sale/selling'
import { BY_HAND, hasShipments, isOpen, leftOf, OPEN, ORDINARY, takenFrom, withProgress } from './progress'

const SAVE = 'bill:sale:order:save'

const { red, verify, unverify, approve, unapprove, ...usual } = usualActions<StoredOrder>('bill:sale:order')

export const orderLine: NonNullable<BillType['line']> = (tenant, wanted, customerId) => {
  const line = lineForCustomer(tenant, wanted, customerId)
  const goods = goodsOf(tenant).find(line.goodsId)
  return { ...line, ...pick(goods, ['brandName', 'goodsKindsId', 'kindName']), wholesalePrice: priceOf(goods, '批发价', line.unitType ?? 0) }
}

function complete({ busiType = ORDINARY, ...sent }: StoredOrder, tenant: Tenant): StoredOrder {
  const billDetail = sent.billDetail.map(line => ({
    ...line,
    busiType,
    priceType: line.priceType ?? 0,
    receivedAmount: line.isGift ? 0 : times(2, line.unitPrice, line.unitQuantity),
  }))
  const order = withSaleFigures({ ...sent, billDetail }, tenant)
  return {
    ...order,
    busiType,
    busiTypeName: dictText('busi_type', busiType),
    dataSourceTypeName: { 1: '初始化', 30: '订货会' }[Number(order.dataSourceType)] ?? order.dataSourceTypeName,
    overStatus: order.billState === EFFECTIVE ? order.overStatus ?? OPEN : OPEN,
    unitAmount: order.saleAmount,
    receivedAmount: rounded(sumOf(billDetail, ({ receivedAmount }) => receivedAmount)),
  }
}

function requireTheme({ title }: StoredOrder): void {
  if (!title)
    throw new Refusal('请选择预售主题')
}

/** An order needn't say what stays unpaid, but can't be paid more than it comes to. */
function checkOrderPayments(order: StoredOrder, step: Step): void {
  const { billPayment = [], receivableAmount = 0 } = order
  const rest = rounded(receivableAmount - sumOf(billPayment, ({ paymentAmount }) => paymentAmount))
  const isRestUnsaid = rest > 0 && billPayment.every(({ paymentType }) => Number(paymentType) !== ON_ACCOUNT)
  checkPayments(isRestUnsaid ? { ...order, billPayment: [...billPayment, { paymentType: ON_ACCOUNT, paymentAmount: rest }] } : order, step)
  checkBalances(step.tenant, order)
}

const lockedLines = ({ billDetail }: StoredOrder) => billDetail.filter(({ isLockInventory }) => isLockInventory)

/** An order makes no debt: what the customer pays with it becomes an advance. */
function advances(order: StoredOrder): Posting[] {
  const { id, customerId = '', billPayment = [] } = order
  return billPayment.flatMap((payment): Posting[] => {
    const place = placeOf(customerId, payment)
    const amount = Number(payment.paymentAmount)
    if (!place)
      return []
    const usesUp = place.book === 'advance' || place.book === 'marketExpense'
    return [
      { ...place, amount: usesUp ? -amount : amount, holdsWhileOpen: usesUp },
      { book: 'advance', of: customerId, item: isPrepaid(order) ? id : COMMON, amount },
    ]
  })
}

/** Locked goods are kept for the customer until they are shipped or the order ends. */
function locks(order: StoredOrder, tenant: Tenant): Posting[] {
  return (isOpen(order) ? lockedLines(order) : []).map(line =>
    ({ book: 'stock', of: line.warehouseId ?? '', item: line.goodsId, amount: -leftOf(tenant, order, line), holds: true }))
}

export const saleOrder = billType<StoredOrder>({
  cat: CATS.SALE_ORDER,
  prefix: 'DD',
  calls: ['list', 'write', 'copy', 'pay', 'complete', 'print'],
  states: { [DRAFT]: 'idle', [SAVED]: 'holds', [APPROVED]: 'holds', [EFFECTIVE]: 'counts', [CANCELLED]: 'idle' },
  actions: {
    ...usual,
    ...withoutPaths({ approve }),
    'inactive': { ...usual.inactive, isOffered: isOpen },
    'settle': { code: ACTION.settle, name: '保存结算', right: SAVE, from: [APPROVED] },
    'over': { code: 103, name: '手动完结', right: SAVE, from: [EFFECTIVE], changes: { overStatus: BY_HAND }, isOffered: isOpen },
    'not/over': { code: 108, name: '取消完结', right: SAVE, from: [EFFECTIVE], changes: { overStatus: OPEN }, isOffered: order => !isOpen(order) },
  },
  objection: (order, code, tenant) => code === ACTION.inactive && hasShipments(tenant, order) ? '订单已发货，不能取消生效' : undefined,
  line: orderLine,
  complete,
  checkPayments: checkOrderPayments,
  checks: [
    requireLines,
    requireCustomer,
    requireTheme,
    checkSums,
    (order, { tenant, stage }) => stage === 'effect' ? shortages(tenant, order.id, lockedLines(order)) : [],
  ],
  postings: (order, tenant) => [
    ...order.billDetail.flatMap(({ id, quantity, saleAmount }) =>
      takenFrom(order.id, id, times(0, quantity, order.shippedBefore), times(2, saleAmount, order.shippedBefore))),
    ...advances(order),
    ...locks(order, tenant),
  ],
  shown: withProgress,
  copy(order) {
    const copied = copiedGoods(order)
    return {
      ...copied,
      ...pick(order, ['title', 'busiType', 'isFixBrand', 'scopeType', 'billBrand']),
      billDetail: copied.billDetail?.map((line, place) => ({ ...line, priceType: order.billDetail[place].priceType })),
    }
  },
  filters: () => ({
    busiType: equalTo('busiType'),
    overStatus: equalTo('overStatus'),
    showShippableAmountZero: ({ shippableAmount = 0 }, isWanted) => !isWanted || shippableAmount > 0,
    beginBillAmount: ({ unitAmount = 0 }, least) => unitAmount >= Number(least),
    endBillAmount: ({ unitAmount = 0 }, most) => unitAmount <= Number(most),
  }),
  list: {
    sorts: { customerName: ({ customerName }) => customerName },
    totals: found => ({ unitAmount: rounded(sumOf(found.filter(({ billState }) => billState !== CANCELLED), ({ unitAmount }) => unitAmount)) }),
  },
})
