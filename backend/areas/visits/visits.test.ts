import type { Envelope } from '../../kit/envelope'
import type { Page } from '../../kit/records'
import type { Revisit, RevisitRequirement } from '@/api/activityVisit'
import type { CommissionLine, CommissionSummary } from '@/api/commission'
import type { Customer } from '@/api/customer'
import type { TrackPoint } from '@/api/track'
import type { Note, NoteRow, PlanDay, VisitDetail, VisitList } from '@/api/visit'
import { readFileSync } from 'node:fs'
import { beforeEach, expect, it } from 'vitest'
import { COMMISSION_REPORTS } from '../../../src/api/commission'
import { toGcj02 } from '../../../src/platform/position'
import { createApp } from '../../app'
import { rounded, sumOf } from '../../kit/amounts'
import { idOf } from '../../kit/make'
import { Client } from '../../testing/client'
import { day } from './times'

let boss: Client
let salesman: Client

beforeEach(async () => {
  const app = createApp()
  boss = await new Client(app).logIn('王建国')
  salesman = await new Client(app).logIn('李晓明')
})

const employeeId = idOf('employee', '东桥食品批发', '李晓明')
const customerNamed = async (keywords: string) => (await boss.get<Page<Customer>>('customer/listPage', { data: { keywords } })).records[0]
const detailOf = ({ id }: Customer) => salesman.get<VisitDetail>(`customer/visit/detail?customerId=${id}`)
const messageOf = async (asked: Promise<Envelope>) => (await asked).message

it('lets a salesman sign in once, at the shop, and at one shop at a time', async () => {
  const [shop, placeless] = [await customerNamed('阳光超市'), await customerNamed('老街小吃')]
  const atShop = { customerId: shop.id, latitude: shop.latitude, longitude: shop.longitude }
  const farAway = { latitude: Number(shop.latitude) + 0.01, longitude: shop.longitude }
  const signIn = (sign: object) => messageOf(salesman.ask('mkt/record/signin/commit', sign))
  const counts = async () => (await salesman.get<VisitList>('mkt/customer/busi/today/visit/query', { data: {} })).aggregate!
  const before = await counts()

  expect(await signIn({ ...atShop, ...farAway })).toMatch(/1112.*300米以内/)
  expect(await signIn(atShop)).toBe('')
  expect(await signIn({ customerId: placeless.id, ...farAway })).toMatch('阳光超市”的拜访尚未签退')
  expect(await counts()).toEqual({ ...before, customerId: shop.id, customerName: '阳光超市' })

  await salesman.get('mkt/record/signout/commit', { ...atShop, recordId: (await detailOf(shop)).id })
  expect(await counts()).toEqual({ ...before, haveVisitNums: before.haveVisitNums! + 1 })
  expect(await signIn(atShop)).toMatch('不能再次签到')
  expect(await signIn({ customerId: placeless.id, ...farAway })).toBe('')

  const track = await boss.get<TrackPoint[]>('mkt/track/list', { employeeId, date: day(), trackKind: 1 })
  expect(track.slice(-2).map(({ address }) => address?.split(',')[0])).toEqual(['阳光超市', '老街小吃'])
})

it('lets whoever follows the README sign in at a shop', async () => {
  const readme = readFileSync('README.md', 'utf8')
  const [latitude, longitude, ...browser] = /([\d.]+) N, ([\d.]+) E \(GCJ-02; tell a browser ([\d.]+), ([\d.]+)\)/.exec(readme)!.slice(1).map(Number)
  const shop = /(\S+), on today's route of 吴桂兰,/.exec(readme)![1]
  for (const place of [{ latitude, longitude }, toGcj02({ latitude: browser[0], longitude: browser[1] })]) {
    const saleswoman = await new Client(createApp()).logIn('吴桂兰')
    const { records } = await saleswoman.get<VisitList>('mkt/customer/busi/today/visit/query', { data: {} })
    const { customerId } = records.find(({ customerName }) => customerName === shop)!
    expect(await messageOf(saleswoman.ask('mkt/record/signin/commit', { customerId, ...place }))).toBe('')
  }
})

it('shows the debt of the customer selector', async () => {
  const shop = await customerNamed('好邻居便利店')
  const { receivableAmount = 0, advanceReceiptsAmount = 0, marketAmount = 0, deferredReceivablesAmount } = await detailOf(shop)
  expect(receivableAmount).toBeGreaterThan(0)
  expect([deferredReceivablesAmount, rounded(receivableAmount - advanceReceiptsAmount - marketAmount)]).toEqual([shop.arrearsAmount, shop.arrearsAmount])
})

it('saves a plan whole or not at all, and only for a manager', async () => {
  const [year, month] = day().split('-')
  const plan = (...dates: string[]) => ({ employeeId, planDayList: dates.map(planDate => ({ planDate, visitRouteType: 0, visitRouteId: 0, customerIds: [] })) })
  const today = async () => (await boss.get<PlanDay[]>('mkt/customer/display/visit', { year, month, employeeId })).find(({ dateId }) => dateId === day())!

  expect(await messageOf(salesman.ask('mkt/customer/save/visit', plan(day())))).toMatch('权限')
  expect(await messageOf(boss.ask('mkt/customer/save/visit', plan(day(), day(-1))))).toMatch('已经过去')
  expect((await today()).visitRouteName).toBe('芙蓉线')
  await boss.get('mkt/customer/save/visit', plan(day()))
  expect(await today()).toMatchObject({ visitRouteType: 0, visitRouteId: 0, visitNums: 0 })
  expect(await salesman.get('mkt/customer/today/visit')).toBe(false)
})

it('lets a colleague finish a note for himself, and only its writer change it', async () => {
  const { records: [row] } = await salesman.get<Page<NoteRow>>('mkt/shorthand/list', { data: { keywords: '收回货款' } })
  const open = (client: Client) => client.get<number>('mkt/shorthand/backlog/quantity')
  const before = [await open(boss), await open(salesman)]
  const change = { id: row.shorthandId, shorthandType: '10', remarks: '改过了', atCustomerIds: [] }

  await salesman.get(`mkt/shorthand/update/status?shorthandId=${row.id}&status=true`)
  expect([await open(boss), await open(salesman)]).toEqual([before[0], before[1] - 1])
  expect(await messageOf(salesman.ask('mkt/shorthand/save', change))).toMatch('自己创建')
  expect(await messageOf(salesman.ask(`mkt/shorthand/delete?shorthandId=${row.shorthandId}`))).toMatch('自己创建')

  await boss.get('mkt/shorthand/save', change)
  const { remarks, atUsers, isDoneCount } = await boss.get<Note>(`mkt/shorthand/info?shorthandId=${row.shorthandId}`)
  expect([remarks, atUsers?.length, isDoneCount]).toEqual(['改过了', 3, 1])
})

it('warns before it takes a revisit outside its period', async () => {
  const due = async () => (await boss.get<Page<Revisit>>('busi/mkt/activity/visit/backlog/list/page', { data: { label: '20', keywords: '高桥' } })).records ?? []
  const [{ visitRequireId }] = await due()
  const { visitId } = await boss.get<RevisitRequirement>(`busi/mkt/activity/visit/require/info?visitRequireId=${visitRequireId}`)
  const save = (ignoreError: boolean) => boss.get('busi/mkt/activity/visit/record/save', { visitId, ignoreError, attachmentList: [{ photoType: '堆头照', photoIds: '1' }] })

  expect(await save(false)).toMatchObject({ handles: [{ handleMsg: expect.stringContaining('不在回访周期') }] })
  expect(await due()).toHaveLength(1)
  expect(await save(true)).toEqual({})
  expect(await due()).toEqual([])
})

it('pays on each card what the lines of its detail add up to, and shows a salesman his own only', async () => {
  const rows = async <Row>(client: Client, code: string, condition = {}) =>
    (await client.get<Page<Row>>('report/task/realtime', { code, condition: { dateType: '10', dateRangeKind: '55', ...condition } })).records
  const cards = await rows<CommissionSummary>(boss, COMMISSION_REPORTS.SUMMARY)
  expect(cards.length).toBeGreaterThan(1)

  for (const card of cards) {
    const detail = await rows<CommissionLine>(boss, COMMISSION_REPORTS.DETAIL, { employeeIds: [card.employeeId], commBaseType: '1,2,3,4' })
    const lines = detail.filter(({ rowDataType }) => rowDataType === 0)
    expect(rounded(sumOf(lines, ({ commAmount }) => Number(commAmount)))).toBe(card.commTotal)
    expect(rounded(sumOf(lines, ({ saleAmount }) => Number(saleAmount ?? 0)))).toBe(card.saleAmount)
  }
  expect(await rows(salesman, COMMISSION_REPORTS.SUMMARY)).toEqual(cards.filter(card => card.employeeId === employeeId))
})
