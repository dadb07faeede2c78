import type { FeeForm, Share } from './fees'
import { describe, expect, it } from 'vitest'
import { formOf, FREIGHT, owedOn, settleFees, sharesIn, splitObjection, UNLOADING } from './fees'

const account = { id: 'cash', name: '总部现金' }
const share = (id: string, amount: Share['amount'] = '', remarks = ''): Share => ({ id, name: id, amount, remarks })
const freight = (form: Partial<FeeForm>): FeeForm => ({ fee: FREIGHT, payable: '100', paid: '', units: [], ...form })
const unloading = (form: Partial<FeeForm>): FeeForm => freight({ fee: UNLOADING, ...form })

describe('the settlement of freight and unloading', () => {
  it.each<[FeeForm, string]>([
    [freight({ account }), '请选择运费往来单位'],
    [freight({ account, units: [share('a')] }), '请输入运费结算金额'],
    [freight({ account, paid: '0', units: [share('a')] }), '运费结算金额不能为0'],
    [freight({ paid: '100' }), '请选择运费结算资金账户'],
    [unloading({ account, paid: '100.01' }), '下车费挂载金额不能为负数'],
    [unloading({ account, paid: '10', units: [share('a', 30), share('b', 70)] }), '多往来挂账金额之和≠下车费，请确认！'],
    [unloading({ units: [share('a', 30)] }), '多往来挂账金额之和≠下车费，请确认！'],
    [unloading({ units: [share('a', 30), share('', 70)] }), '请选择下车费往来单位'],
  ])('refuses case %# with its reason', (form, objection) => {
    expect(settleFees([form]).objection).toBe(objection)
  })

  it.each<[string, FeeForm[], unknown[]]>([
    ['what is owed before what is paid', [freight({ account, paid: '60.1', units: [share('a')] }), unloading({ units: [share('b', '30', '夜间'), share('c', '70')] })], [
      [0, true, 39.9, 'a', undefined],
      [1, true, 30, 'b', '夜间'],
      [1, true, 70, 'c', ''],
      [0, false, 60.1, 'cash', undefined],
    ]],
    ['nothing owed of a fee that is paid whole', [freight({ account, paid: '100', units: [share('a')] })], [[0, false, 100, 'cash', undefined]]],
    ['all that is open to a single unit', [formOf({ unloadGoodsCost: 100, billAssist: [{ assistType: 1, isOweMoney: true, amount: 30, otherCompanyId: 'a' }] }, UNLOADING)], [[1, true, 100, 'a', '']]],
    ['what is open now to who had all of it', [unloading({ payable: '120', units: sharesIn([share('a', '100'), share('')], 100) })], [[1, true, 120, 'a', '']]],
    ['no line for a fee without an amount', [freight({ payable: '', account, paid: '5' }), unloading({ payable: '0', units: [share('a', 30), share('b', 70)] })], []],
  ])('gives %s', (_, forms, lines) => {
    const { objection, fields } = settleFees(forms)
    expect(objection).toBeUndefined()
    expect(fields.billAssist?.map(line => [line.assistType, line.isOweMoney, line.amount, line.otherCompanyId ?? line.fundAccountId, line.remarks])).toEqual(lines)
  })

  it('reads stored lines back into forms that give the same lines', () => {
    const bill = {
      freight: 100,
      unloadGoodsCost: 50,
      billAssist: [
        { assistType: 1, isOweMoney: 1, amount: 20, otherCompanyId: 'a', remarks: '夜间' },
        { assistType: 1, isOweMoney: 1, amount: 25, otherCompanyId: 'b', remarks: '' },
        { assistType: 0, isOweMoney: 0, amount: 100, fundAccountId: 'cash', fundAccountName: '总部现金' },
        { assistType: 1, isOweMoney: 0, amount: 5, fundAccountId: 'bank', fundAccountName: '基本户' },
      ],
    } satisfies Parameters<typeof formOf>[0]
    expect(settleFees([formOf(bill, FREIGHT), formOf(bill, UNLOADING)]).fields)
      .toEqual({ ...bill, billAssist: bill.billAssist.map(line => ({ ...line, isOweMoney: Boolean(line.isOweMoney) })) })
  })

  it('owes as much less where a purchase is reversed', () => {
    const billAssist = [
      ...[-40, -35.5].map(amount => ({ assistType: 1 as const, isOweMoney: true, amount })),
      { assistType: 1 as const, isOweMoney: false, amount: -20 },
      { assistType: 0 as const, isOweMoney: true, amount: -140 },
    ]
    expect([FREIGHT, UNLOADING].map(fee => owedOn({ billAssist }, fee))).toEqual([-140, -75.5])
  })

  it.each<[Share[], string]>([
    [[share('a', '100'), share('b')], '请输入往来单位2的挂账金额'],
    [[share('a', '0'), share('b', '100')], '往来单位1的挂账金额不能为0'],
    [[share('a', '30'), share('', '70')], '请选择往来单位2的往来单位'],
    [[share('a', '30'), share('b', '60')], '往来单位挂账金额之和不等于下车费挂载金额'],
    [[share('a', '33.3'), share(''), share('b', '66.7')], ''],
  ])('judges split %#', (shares, objection) => {
    expect(splitObjection(shares, 100)).toBe(objection)
  })
})
