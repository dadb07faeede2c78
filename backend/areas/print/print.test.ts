import type { CloudPrinter, CloudPrintRecord, PrintTemplate, TaskState } from '@/api/print'
import type { Page } from '@/common/utils/request'
import iconv from 'iconv-lite'
import { expect, it } from 'vitest'
import { getQuery } from '@/common/utils/printUtils'
import { createApp } from '../../app'
import { idOf } from '../../kit/make'
import { Client } from '../../testing/client'

const app = createApp()
const client = await new Client(app).logIn('王建国')

it('renders labels with their copies, for a login in the query and from known paths alone', async () => {
  const token = await client.get('login/password', { phone: '13800000001', password: '123456' })
  const { records: [bill] } = await client.get<Page<{ id: string, billNo: string }>>('bill/sale/list/page', {})
  const [template] = await client.get<PrintTemplate[]>('sys/busi/print/template/info?id=118', {})

  async function render(url: string, login = { token, tenantId: idOf('tenant', '东桥食品批发') }) {
    const job = { requests: [{ url, data: { ids: [bill.id] } }], settings: { templateId: template.id, printCopies: 3 } }
    return app.request(`/api/v1/print/template/cpcl?${getQuery({ ...job, ...login })}`)
  }

  const label = iconv.decode(new Uint8Array(await (await render('/bill/sale/print/data')).arrayBuffer()), 'gb18030')
  expect(label).toMatch(/^! 0 200 200 \d+ 3\r\n/)
  expect(label).toContain(`单据编号：${bill.billNo}`)
  expect(await (await render('http://elsewhere/print/data')).json()).toMatchObject({ success: false })
  expect(await (await render('/bill/sale/print/data', { token: 'old', tenantId: '' })).json()).toMatchObject({ code: '4A01' })
})

it('takes a task for an enabled printer with a stored file, and ends it at a later refresh', async () => {
  const CLOUD = 'sys/busi/print/cloud'
  const form = new FormData()
  form.set('file', new File(['<p>'], 'print.html'))
  const { id } = await client.get<{ id: string }>('sys/file/info/oss/upload', form)
  const { records: printers } = await client.get<Page<CloudPrinter>>(`${CLOUD}/printer/list`, {})
  const send = (printer: string, fileId = id) => client.ask(`${CLOUD}/record/save`, {
    printerId: printers.find(({ name }) => name.includes(printer))!.id,
    printFileUrl: `/content/${fileId}.html`,
    billCatId: 5,
  })

  expect((await send('已停用')).message).toContain('停用')
  expect((await send('缺纸', '1')).message).toContain('文件')
  await send('缺纸')
  const { records: [{ taskId }] } = await client.get<Page<CloudPrintRecord>>(`${CLOUD}/record/list/page`, {})
  const refresh = () => client.get<TaskState>(`${CLOUD}/record/refresh?taskId=${taskId}`)
  expect([await refresh(), await refresh()]).toMatchObject([{ printStatus: 0 }, { printStatus: 2, printStatusName: '打印失败' }])
  expect((await client.ask(`${CLOUD}/record/cancel?taskId=${taskId}`)).success).toBe(false)
})
