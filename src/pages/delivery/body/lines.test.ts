import type { DeliveryLine } from '@/api/delivery'
import { expect, it } from 'vitest'
import { actionsOf, LINE_ACTIONS, moneyRowsOf } from './lines'

const ALL = '拨打电话 新增销售 新增退货'

it.each<[string, Partial<DeliveryLine>, string, string]>([
  ['an open sale', {}, ALL, '未送 改单 结算'],
  ['one that was not delivered', { isNotDelivered: true, hasSettlement: true }, '拨打电话', '取消未送'],
  ['a settled one', { hasSettlement: true }, '拨打电话', '结算 取消结算'],
  ['a refused one', { isReturn: true }, ALL, '改单 结算'],
  ['an old receivable', { billSubCatId: '90' }, '拨打电话', '结算'],
  ['one paid with its order', { billSubCatId: 20 }, ALL, '未送 改单'],
  ['one for a display', { billSubCatId: '60' }, ALL, '未送 改单'],
  ['one made on the road', { linkDataSourceType: '45' }, '拨打电话', '未送 改单 结算'],
])('the actions of %s', (_, line, menu, buttons) => {
  const texts = Object.values(actionsOf({ billSubCatId: '10', ...line })).map(keys => keys.map(key => LINE_ACTIONS[key]).join(' '))
  expect(texts).toEqual([menu, buttons])
})

it.each<[Partial<DeliveryLine>, string]>([
  [{ chargeAmount: 50 }, ''],
  [{ chargeAmount: 50, hasSettlement: true }, '挂账50'],
  [{ chargeAmount: 50, billType: 1 }, '挂账50'],
  [{ chargeAmount: 49.5, eraseOddAmount: 0.5 }, '挂账49.5 抹零0.5'],
  [{ finAccountAmount: 0, eraseOddAmount: '0', handledByAmount: '' }, '资金账户0'],
])('the money rows of %o', (line, rows) => {
  expect(moneyRowsOf({ billType: 0, ...line }).map(({ text, value }) => text + value).join(' ')).toBe(rows)
})
