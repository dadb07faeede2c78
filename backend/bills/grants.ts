import type { Right } from '../system/rights'
import type { Session } from '../system/session'
import type { Bill } from '@/api/bill'
import { CATS } from '../../src/common/config/bills'
import { Refusal } from '../kit/envelope'
import { rightsOf } from '../system/session'
import { setupOf } from '../system/setup'
import { APPROVED, CANCELLED, DRAFT, EFFECTIVE, REVERSAL, REVERSED, SALE_SIDE, SAVED } from './store'

/** Codes of the actions, as the app sends them and shows their buttons by them. */
export const ACTION = {
  new: 10,
  copy: 13,
  save: 20,
  park: 33,
  cancel: 35,
  active: 42,
  inactive: 44,
  reverse: 46,
  approve: 50,
  unapprove: 52,
  verify: 55,
  print: 65,
  read: 91,
  /** Takes the place of `active` where a bill is settled when it takes effect. */
  settleAndActivate: 94,
  settle: 102,
} as const

type Code = (typeof ACTION)[keyof typeof ACTION]

type Need = 'query' | 'save' | 'examine'

const stored = [SAVED, APPROVED, EFFECTIVE, REVERSED, REVERSAL, CANCELLED]

interface Rule {
  name: string
  needs: Need
  /** The states in which a bill allows it. */
  from: number[]
}

const rules: Record<Code, Rule> = {
  [ACTION.new]: { name: '新增', needs: 'save', from: [DRAFT, ...stored] },
  [ACTION.copy]: { name: '复制', needs: 'save', from: stored },
  // Of an effective bill it stands for the receipt, and for the right to correct it once it is effective no longer.
  [ACTION.save]: { name: '保存', needs: 'save', from: [DRAFT, SAVED, EFFECTIVE] },
  [ACTION.park]: { name: '暂存', needs: 'save', from: [DRAFT] },
  [ACTION.cancel]: { name: '作废', needs: 'save', from: [SAVED, APPROVED] },
  [ACTION.active]: { name: '生效', needs: 'save', from: [DRAFT, SAVED, APPROVED] },
  [ACTION.inactive]: { name: '取消生效', needs: 'examine', from: [EFFECTIVE] },
  [ACTION.reverse]: { name: '红冲', needs: 'examine', from: [EFFECTIVE] },
  [ACTION.approve]: { name: '审核', needs: 'examine', from: [DRAFT, SAVED] },
  [ACTION.unapprove]: { name: '取消审核', needs: 'examine', from: [APPROVED] },
  [ACTION.verify]: { name: '对单', needs: 'save', from: [SAVED, APPROVED, EFFECTIVE] },
  [ACTION.print]: { name: '打印', needs: 'query', from: stored },
  [ACTION.read]: { name: '查看', needs: 'query', from: [DRAFT, ...stored] },
  [ACTION.settleAndActivate]: { name: '结算生效', needs: 'save', from: [DRAFT, SAVED, APPROVED] },
  [ACTION.settle]: { name: '保存结算', needs: 'save', from: [APPROVED] },
}

/** What can be done with a bill without changing it. */
const harmless: Code[] = [ACTION.new, ACTION.copy, ACTION.print, ACTION.read]

/** How the rights to the kinds of bills begin. */
const rightsTo: Record<number, string> = {
  [CATS.SALE.id]: 'bill:sale',
  [CATS.SALE_RETURN.id]: 'bill:sale',
  [CATS.SALE_ORDER.id]: 'bill:sale:order',
  [CATS.PURCHASE.id]: 'bill:purchase',
  [CATS.PURCHASE_RETURN.id]: 'bill:purchase',
  [CATS.PURCHASE_ORDER.id]: 'bill:purchase',
  [CATS.DISPATCH.id]: 'bill:dispatch',
  [CATS.INVENTORY.id]: 'bill:inventory',
  [CATS.INVENTORY_PROFIT_LOSS.id]: 'bill:inventory:profit:loss',
}

type Target = Pick<Bill, 'billCatId' | 'billState' | 'billNo' | 'lockId'>

/** What the caller may do with a bill, by the codes of the actions. */
export function grantsOn({ member, tenant }: Session['Variables'], { billCatId, billState, lockId }: Target): number[] {
  const isSale = SALE_SIDE.includes(billCatId)
  const { allowSettleSaleEffect, enableSaleExamine } = setupOf(tenant)
  const has = (need: string) => rightsOf(member).includes(`${rightsTo[billCatId]}:${need}` as Right)
  const holds = { query: has('query'), save: has('save'), examine: has(isSale ? 'examine' : 'save') }
  const isUnapproved = isSale && Boolean(enableSaleExamine) && billState !== APPROVED
  const settlesAtEffect = isSale && Boolean(allowSettleSaleEffect)

  const isOff: { [code in Code]?: boolean } = {
    [ACTION.approve]: isSale && !enableSaleExamine,
    [ACTION.active]: settlesAtEffect || (isUnapproved && !holds.examine),
    [ACTION.settleAndActivate]: !settlesAtEffect || (isUnapproved && !holds.examine),
    [ACTION.settle]: settlesAtEffect,
  }
  return Object.values(ACTION).filter((code) => {
    const { needs, from } = rules[code]
    // While a delivery is settled, its bills are changed there alone.
    return holds[needs] && from.includes(billState) && !isOff[code] && (!lockId || harmless.includes(code))
  })
}

/** Says why the caller can't do that with a bill, if so. */
export function objectionTo(caller: Session['Variables'], bill: Target, code: number): string | undefined {
  const granted = grantsOn(caller, bill)
  if (granted.includes(code) || (code === ACTION.active && granted.includes(ACTION.settleAndActivate)))
    return undefined
  if (bill.lockId)
    return '单据正在配送结算，暂时不能修改'
  const { name, from } = rules[code as Code] ?? { name: '如此保存', from: [] }
  return from.includes(bill.billState)
    ? `您没有${name}的权限`
    : `【${bill.billNo}】的当前状态不能${name}`
}

export function requireGrant(caller: Session['Variables'], bill: Target, code: number): void {
  const objection = objectionTo(caller, bill, code)
  if (objection)
    throw new Refusal(objection)
}
