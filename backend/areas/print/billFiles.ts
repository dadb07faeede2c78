import type { Context } from 'hono'
import type { StoredBill } from '../../bills/billType'
import type { Cell } from '../../kit/xlsx'
import type { Session } from '../../system/session'
import { Hono } from 'hono'
import { getBillCatById } from '../../../src/common/config/bills'
import { billsOf } from '../../bills/store'
import { sumOf } from '../../kit/amounts'
import { answer, Refusal } from '../../kit/envelope'
import { idOf } from '../../kit/make'
import { escapeXml, xlsx } from '../../kit/xlsx'
import { pictures } from '../../system/pictures'
import { requireLogin, requireTenant } from '../../system/session'

/** A bill as it is printed: the same for a picture, a table and a web page. */
interface Paper {
  title: string
  facts: [name: string, value: string][]
  rows: Cell[][]
}

function paperOf(bill: StoredBill): Paper {
  const lines = bill.billDetail.map(({ name = '', unitQuantity, unitName = '', unitPrice, saleAmount, purchaseAmount }) =>
    [name, Number(unitQuantity), unitName, Number(unitPrice), Number(saleAmount ?? purchaseAmount)])
  return {
    title: getBillCatById(bill.billCatId)?.name ?? '单据',
    facts: [
      ['单据编号', bill.billNo ?? ''],
      ['客户', bill.customerName ?? ''],
      ['业务日期', bill.businessTime ?? ''],
      ['应收金额', `￥${Number(bill.receivableAmount ?? bill.payableAmount).toFixed(2)}`],
    ],
    rows: [['商品', '数量', '单位', '单价', '金额'], ...lines, ['合计', '', '', '', sumOf(lines, line => line[4])]],
  }
}

const WIDTH = 750
const LINE = 44
/** Where the columns behind the name end. */
const ENDS = [460, 520, 618, 718]
const FONTS = 'Noto Sans CJK SC, PingFang SC, Microsoft YaHei, sans-serif'
/** Characters of a goods name that fit its column. */
const NAME = 17

function text(x: number, y: number, value: Cell, style = ''): string {
  return `<text x="${x}" y="${y}" ${style}>${escapeXml(value)}</text>`
}

/** A long name takes as many lines as it needs. */
function tableRow([name, ...others]: Cell[], top: number): { height: number, drawn: string } {
  const parts = String(name).match(new RegExp(`.{1,${NAME}}`, 'gu')) ?? ['']
  const height = parts.length * 30 + LINE - 30
  const cells = [...parts.map((part, line) => text(32, top + 28 + line * 30, part)), ...others.map((other, column) => text(ENDS[column], top + 28, other, 'text-anchor="end"'))]
  return { height, drawn: `${cells.join('')}<path d="M32 ${top + height}h${WIDTH - 64}" stroke="#DEE4ED"/>` }
}

function pictureOf({ title, facts, rows }: Paper): string {
  let bottom = 110 + facts.length * LINE
  const table = rows.map((row) => {
    const { height, drawn } = tableRow(row, bottom)
    bottom += height
    return drawn
  })
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${WIDTH}" height="${bottom + 40}" font-family="${FONTS}" font-size="22" fill="#182948">
    <rect width="100%" height="100%" fill="#FFF"/>${text(WIDTH / 2, 64, title, 'font-size="34" font-weight="bold" text-anchor="middle"')}
    ${facts.map(([name, value], line) => text(32, 120 + line * LINE, `${name}：${value}`)).join('')}${table.join('')}</svg>`
}

async function toPng(svg: string): Promise<ArrayBuffer> {
  // Loaded by the first picture: hardly anybody needs one.
  const { Resvg } = await import('@resvg/resvg-js')
  return new Uint8Array(new Resvg(svg).render().asPng()).buffer
}

/** The tenant whose users have chosen templates. */
const PRINTING = '东桥食品批发'

export const printSetup = new Hono<Session>()
  .get('/sys/busi/print/user/setup/bybillcatid', (c) => {
    const { tenant } = c.var
    const billCatId = c.req.query('billCatId')
    return answer(c, tenant.name === PRINTING ? { billCatId, templateId: idOf('template', tenant.name, billCatId ?? '') } : null)
  })

interface PrintRequest {
  data: { ids: string[] }
}

function wantedBill(c: Context<Session>): StoredBill {
  try {
    const [{ data }]: PrintRequest[] = JSON.parse(c.req.query('requests') ?? '')
    return billsOf(c.var.tenant).find(data.ids[0])
  }
  catch (failure) {
    throw failure instanceof Refusal ? failure : new Refusal('打印请求无效')
  }
}

function download(c: Context, content: ArrayBuffer, type: string): Response {
  return c.body(content, 200, { 'Content-Type': type })
}

/** Draws bills as files. */
export const printServer = new Hono<Session>()
  .basePath('/api/v1/print')
  .get('/template/image', requireLogin, requireTenant, async c => download(c, await toPng(pictureOf(paperOf(wantedBill(c)))), 'image/png'))
  .get('/template/excel', requireLogin, requireTenant, (c) => {
    const { title, facts, rows } = paperOf(wantedBill(c))
    const table = new Uint8Array(xlsx(title, [...facts, [], ...rows])).buffer
    return download(c, table, 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet')
  })

/** What a shared link opens, for somebody without a login. */
export const sharedBills = new Hono<Session>()
  .get('/mbiz/imgs/share_logo.png', async c => download(c, await toPng(pictures.carton), 'image/png'))
  .get('/mbiz/share/view', (c) => {
    const { tenantId, userId, billId, billCat } = c.req.query()
    const member = c.var.world.members.find(({ user, tenant }) => tenant.tenantId === tenantId && user.userId === userId)
    const bill = member && billsOf(member.tenant).rows.find(({ id, billCatId }) => id === billId && String(billCatId) === billCat)
    if (!bill)
      return c.notFound()
    const { title, facts, rows } = paperOf(bill)
    return c.html(`<!doctype html><html lang="zh-CN"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
      <title>${title}</title><body style="font: 15px/1.7 sans-serif; margin: 16px"><h1 style="font-size: 20px">${title}</h1>
      ${facts.map(([name, value]) => `<div>${name}：${escapeXml(value)}</div>`).join('')}
      <table style="width: 100%; margin-top: 12px">${rows.map(row => `<tr>${row.map(cell => `<td>${escapeXml(cell)}</td>`).join('')}</tr>`).join('')}</table></body></html>`)
  })
