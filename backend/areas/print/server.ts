import type { Context, MiddlewareHandler } from 'hono'
import type { Paper } from '../../system/paper'
import type { Session } from '../../system/session'
import type { Look } from './html'
import type { BillToPrint, CommonRequest } from '@/api/print'
import { Hono } from 'hono'
import { Refusal } from '../../kit/envelope'
import { xlsx } from '../../kit/xlsx'
import { requireLogin, requireTenant } from '../../system/session'
import { htmlOf } from './html'
import { papersAt } from './papers'
import { pictureOf, toPng } from './picture'
import { cpcl, escPos } from './printerBytes'
import { templateOf } from './templates'

const MOST_COPIES = 999

interface Job {
  papers: Paper[]
  template: ReturnType<typeof templateOf>
  copies: number
}

/** A page in a frame is fetched without the app's headers, so its address carries the login. */
const loginFromQuery: MiddlewareHandler<Session> = async (c, next) => {
  const { token, tenantId = '' } = c.req.query()
  if (token)
    c.req.raw = new Request(c.req.url, { headers: { 'X-Access-Token': token, 'X-Tenant-Id': tenantId } })
  await next()
}

function readJob(read: () => { papers: Paper[], templateId?: string, printCopies?: unknown }): Job {
  try {
    const { papers, templateId, printCopies = 1 } = read()
    const copies = Number(printCopies)
    if (!Number.isInteger(copies) || copies < 1 || copies > MOST_COPIES)
      throw new Refusal('打印份数无效')
    return { papers, template: templateOf(templateId), copies }
  }
  catch (failure) {
    throw failure instanceof SyntaxError ? new Refusal('打印请求无效') : failure
  }
}

function billsJob(c: Context<Session>): Job {
  return readJob(() => {
    const { bills = '', printUrl, templateId, printCopies } = c.req.query()
    const ids = (JSON.parse(bills) as BillToPrint[]).map(({ billId }) => billId)
    return { papers: papersAt(printUrl, c.var, { ids }), templateId, printCopies }
  })
}

function commonJob(c: Context<Session>): Job {
  return readJob(() => {
    const [{ url, data }]: CommonRequest['requests'] = JSON.parse(c.req.query('requests') ?? '')
    const settings: CommonRequest['settings'] = JSON.parse(c.req.query('settings') ?? '')
    return { papers: papersAt(url, c.var, { ...data }), ...settings }
  })
}

function page(c: Context, { papers, template }: Job, look: Look): Response {
  return c.html(htmlOf(papers, look, template.width))
}

function file(c: Context, content: Uint8Array, type = 'application/octet-stream'): Response {
  return c.body(new Uint8Array(content).buffer, 200, { 'Content-Type': type })
}

/** Renders papers: for the eye, for printers, and as files to share. */
export const printServer = new Hono<Session>()
  .basePath('/api/v1/print/template')
  .use('/:kind{(app-html|html|label-html|esc-pos|cpcl|image|excel)}', loginFromQuery, requireLogin, requireTenant)
  .get('/app-html', c => page(c, billsJob(c), 'receipt'))
  .get('/html', c => page(c, billsJob(c), 'sheet'))
  .get('/label-html', c => page(c, commonJob(c), 'label'))
  .get('/esc-pos', (c) => {
    const { papers, template, copies } = billsJob(c)
    return file(c, escPos(papers, template.columns, copies))
  })
  .get('/cpcl', (c) => {
    const { papers, template, copies } = commonJob(c)
    return file(c, cpcl(papers, template.columns, copies))
  })
  .get('/image', async c => file(c, await toPng(pictureOf(commonJob(c).papers[0])), 'image/png'))
  .get('/excel', (c) => {
    const [{ title, facts, rows }] = commonJob(c).papers
    return file(c, xlsx(title, [...facts, [], ...rows]), 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet')
  })
