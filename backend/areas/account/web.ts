import type { PictureName } from '../../system/pictures'
import type { Session } from '../../system/session'
import { Buffer } from 'node:buffer'
import { Hono } from 'hono'
import qrcode from 'qrcode-generator'
import { filesOf } from '../../system/files'
import { pictures } from '../../system/pictures'

const agreements: Record<string, [title: string, text: string]> = {
  usermanual: ['使用协议', '这里是使用协议的样例文本，正式内容由部署方提供。'],
  privacy: ['隐私及信息保护政策', '这里是隐私政策的样例文本，正式内容由部署方提供。'],
}

/** Stands in for a web page that others provide. `title` and `body` are HTML. */
export function samplePage(title: string, body: string): string {
  return `<!doctype html><html lang="zh-CN"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
    <title>${title}</title><body style="font: 16px/1.7 sans-serif; margin: 24px"><h1 style="font-size: 20px">${title}</h1>${body}</body></html>`
}

/** What the app shows or links to without a login: pictures, uploads and web pages. */
export const web = new Hono<Session>()
  .get('/media/pictures/:name{.+\\.svg}', (c) => {
    const picture = pictures[c.req.param('name').replace('.svg', '') as PictureName]
    return picture ? c.body(picture, 200, { 'Content-Type': 'image/svg+xml' }) : c.notFound()
  })
  .get('/media/shops/:file{\\d+\\.gif}', (c) => {
    const code = qrcode(0, 'M')
    code.addData(`${new URL(c.req.url).origin}/mbiz/shop?renterId=${c.req.param('file').replace('.gif', '')}`)
    code.make()
    return c.body(Buffer.from(code.createDataURL(8, 32).split(',')[1], 'base64'), 200, { 'Content-Type': 'image/gif' })
  })
  .get('/files/:id', (c) => {
    const file = filesOf(c.var.world).get(c.req.param('id'))
    // Anybody can upload anything: a browser may show it, but run nothing of it.
    return file
      ? c.body(file.bytes, 200, { 'Content-Type': file.contentType, 'Content-Security-Policy': 'sandbox', 'X-Content-Type-Options': 'nosniff' })
      : c.notFound()
  })
  .get('/mbiz/:page{(usermanual|privacy)\\.html}', (c) => {
    const [title, text] = agreements[c.req.param('page').replace('.html', '')]
    return c.html(samplePage(title, `<p>${text}</p>`))
  })
