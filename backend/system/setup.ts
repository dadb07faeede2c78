import type { Tenant, TenantName } from './tenants'
import { belongingTo } from '../kit/make'
import { added } from './catalog'

export type Setup = Record<string, unknown>

/** The business setup of a tenant that has never changed it. `typed` also learns from it which values are numbers. */
const standard: Setup = {
  // sale
  salingBusinessTimeType: 0,
  allowSettleSaleEffect: false,
  enableSaleExamine: true,
  isOpenPicking: true,
  isGenPickingTask: true,
  isOpenDelivery: true,
  isOpenSinglePayment: true,
  isOpenDeliverySinglePayment: false,
  salePickingMethod: 1,
  allocationTaskCount: 5,
  promptSaleSaveGoodsLowBasePrice: true,
  promptSaleSaveNegGrossProfit: true,
  prohibitSaleAuditGoodsLowBasePrice: false,
  prohibitSaleAuditNegGrossProfit: true,
  prohibitSaleEffectGoodsLowBasePrice: false,
  prohibitSaleEffectNegGrossProfit: false,
  saleDays: 30,
  saleTimes: 2,
  isSalingSaveLockStock: false,
  saleReturnReason: '临期',
  clickType: 1,
  // purchase
  controlStrictPurchaseGoods: true,
  allowSettlePurchase: true,
  dailySaleDays: 30,
  isShowFreightAlightingFeeShare: true,
  isOpenFreightAlightingFeeShare: false,
  shareType: 1,
  arrivalDateDays: 3,
  overdueDateDays: 7,
  isOpenPurchaseReceive: false,
  purchaseReturnReason: '包装破损',
  // storage
  enableNegStck: false,
  promptNegStck: false,
  enableWarehouseAcct: true,
  enablePrichgDispatch: false,
  negCostPriceCtrlType: 0,
  controlStckBusinessTime: false,
  // finance
  enableLedger: true,
  feeSettleMustActived: false,
  openControlZeroAmount: true,
  minZeroAmount: 0,
  maxZeroAmount: 10,
  isOpenOnlinePayment: false,
  // goods
  enableGoodbarcdeRepeat: true,
  enableBatchMgnt: true,
  enableMultiFlavor: true,
  delaySearchGoods: 300,
  searchGoodsResultLength: 100,
  // visits
  isControlStrictSignInDistance: true,
  signInDistance: 300,
  isControlStrictSignOutDistance: false,
  signOutDistance: 300,
  isControlStrictSalesTrajectory: true,
  salesTrajectoryTime: 10,
  isEnableViewOtherSalemanDebt: false,
  isSignMoreTimes: false,
  isSignVisitSaling: false,
  isSignCarSaling: false,
  // Only the desktop client knows this one; the app sends it back as it came.
  monthlyClosingDay: 25,
}

/** A tenant that leaves its salesmen little room. */
const strict: Setup = {
  allowSettleSaleEffect: true,
  prohibitSaleAuditGoodsLowBasePrice: true,
  prohibitSaleEffectGoodsLowBasePrice: true,
  prohibitSaleEffectNegGrossProfit: true,
  isSalingSaveLockStock: true,
}

const STRICT_TENANT: TenantName = '湘江食品配送'

export const setupOf = belongingTo<Tenant, Setup>(({ name }) =>
  Object.assign({}, standard, name === STRICT_TENANT && strict, ...added('setup').map(setups => setups[name as TenantName])))

interface Range { when: string, field: string, least: number, most: number, name: string }

const ranges: Range[] = [
  { when: 'isControlStrictSignInDistance', field: 'signInDistance', least: 1, most: 1000, name: '签到最大距离（米）' },
  { when: 'isControlStrictSignOutDistance', field: 'signOutDistance', least: 1, most: 1000, name: '签退最大距离（米）' },
  { when: 'isControlStrictSalesTrajectory', field: 'salesTrajectoryTime', least: 5, most: 60, name: '监控间隔分钟' },
]

/** What speaks against a setup; the app shows the titles one under the other. */
export function objectionsTo(setup: Setup): { title: string }[] {
  return ranges
    .filter(({ when, field, least, most }) => setup[when] && !(Number(setup[field]) >= least && Number(setup[field]) <= most))
    .map(({ name, least, most }) => ({ title: `${name}的范围为${least}-${most}` }))
}

/** Turns typed numbers, which the app sends as text, into numbers again. */
export function typed(setup: Setup): Setup {
  return Object.fromEntries(Object.entries(setup).map(([key, value]) => {
    const isNumber = typeof standard[key] === 'number' && typeof value === 'string' && value.trim() && !Number.isNaN(Number(value))
    return [key, isNumber ? Number(value) : value]
  }))
}
