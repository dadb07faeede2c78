import type { Tenant } from '../system/tenants'
import type { FundAccount, IncomeExpenditureItem } from '@/api/finance'
import { belongingTo, idOf } from '../kit/make'
import { containedIn, equalTo, Records } from '../kit/records'
import { kindsOf } from './kinds'

export const CASH = 0
const BANK = 1

const accounts = {
  总部现金: [CASH],
  门市现金: [CASH],
  零钱备用金: [CASH],
  ...Object.fromEntries(['李晓明', '周强', '吴桂兰', '郑伟', '冯雪', '褚亮', '沈磊', '杨帆'].map((name): [string, [number]] => [`${name}代收现金`, [CASH]])),
  基本户: [BANK],
  一般户: [BANK],
  纳税专户: [BANK],
  对公结算户: [BANK],
  老板个人卡: [BANK],
  旧账户: [BANK],
  微信收款: [BANK, 'online'],
  支付宝收款: [BANK, 'online'],
  聚合收款码: [BANK, 'online'],
  ...Object.fromEntries(['东', '南', '西', '北'].map((gate): [string, [number]] => [`${gate}门市刷卡机`, [BANK]])),
} satisfies Record<string, [acctType: number, online?: 'online']>

export const fundAccountsOf = belongingTo((tenant: Tenant) => new Records(
  Object.entries<[number, 'online'?]>(accounts).map(([name, [acctType, online]], index): FundAccount => ({
    id: idOf('fund account', tenant.name, name),
    code: `Z${String(index + 1).padStart(2, '0')}`,
    name,
    isStop: name === '旧账户',
    acctType,
    acctAttr: Boolean(online),
  })),
  { filters: { keywords: containedIn('name', 'code'), status: equalTo('isStop'), acctTypes: equalTo('acctType') } },
))

export function fundAccountNamed(tenant: Tenant, name: keyof typeof accounts): FundAccount {
  return fundAccountsOf(tenant).rows.find(account => account.name === name)!
}

interface Item extends IncomeExpenditureItem {
  fullName: string
}

const INCOME = '5'
const MAIN_BUSINESS_COST = '52'

/** The income and expenditure items of the category tree, as a flat list with filters. */
export function incomeExpenditureItems(tenant: Tenant) {
  const items = kindsOf(tenant).financeIncomeExpenditure.map(({ id, parentId = -1, code, name, fullName }): Item => ({ id, parentId, code, name, fullName }))
  return new Records(items, {
    filters: {
      fullName: containedIn('fullName'),
      expenditureTypes: ({ code }, types) => [types].flat().includes(code.startsWith(INCOME) ? '5' : '4'),
      isNotViewMainBusinessCostExpense: ({ code }, isWanted) => !(isWanted && code.startsWith(MAIN_BUSINESS_COST)),
    },
  })
}
