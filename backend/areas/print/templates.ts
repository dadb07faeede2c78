import type { Session } from '../../system/session'
import { Hono } from 'hono'
import { CATS } from '../../../src/common/config/bills'
import { answer, Refusal } from '../../kit/envelope'
import { idOf } from '../../kit/make'

const BLUETOOTH = 30
const CLOUD = 10

/** Printed documents whose category number belongs to no type of bill. */
const OTHER_CATEGORIES = { 118: '拣货面单', 122: '配送退货清单', 125: '普通订单', 126: '定品定量订单', 127: '专款专用订单' }

export const PRINT_CATEGORIES = new Map([
  // Some kinds share an id. It gets the name of the first in `CATS`, which comes last here and replaces the other.
  ...Object.values(CATS).reverse().map(({ id, name }) => [String(id), name] as const),
  ...Object.entries(OTHER_CATEGORIES),
])

const WITHOUT_CLOUD = '118'

/** In millimetres; a roll has no height. */
const PAPERS = [
  { name: '80mm小票', appType: BLUETOOTH, width: 80, height: 0, columns: 48 },
  { name: '58mm小票', appType: BLUETOOTH, width: 58, height: 0, columns: 32 },
  { name: 'A4整页', appType: CLOUD, width: 210, height: 297, columns: 48 },
  { name: '针式二等分', appType: CLOUD, width: 241, height: 140, columns: 48 },
]

const templates = [...PRINT_CATEGORIES].flatMap(([billCatId, category]) => PAPERS
  .filter(({ appType }) => appType === BLUETOOTH || billCatId !== WITHOUT_CLOUD)
  .map(paper => ({ ...paper, id: idOf('template', billCatId, paper.name), billCatId, name: `${category}-${paper.name}` })))

export function templateOf(id: unknown) {
  const template = templates.find(known => known.id === id)
  if (!template)
    throw new Refusal('打印模板不存在')
  return template
}

/** The tenant whose users have chosen templates. */
const PRINTING = '东桥食品批发'

export const printSetup = new Hono<Session>()
  .post('/sys/busi/print/template/info', (c) => {
    const offered = templates.filter(({ billCatId }) => billCatId === c.req.query('id'))
    return answer(c, offered.map(({ id, name, appType }) => ({ id, name, appType })))
  })
  .post('/sys/busi/print/template/all/info', (c) => {
    const { id, name, appType, width, height } = templateOf(c.req.query('id'))
    return answer(c, { id, name, appType, config: { jsonConfig: JSON.stringify({ page: { width, height } }) } })
  })
  .get('/sys/busi/print/user/setup/bybillcatid', (c) => {
    const billCatId = c.req.query('billCatId')
    const usual = templates.find(template => template.billCatId === billCatId && template.appType === CLOUD)
    return answer(c, c.var.tenant.name === PRINTING && usual ? { billCatId, templateId: usual.id } : null)
  })
