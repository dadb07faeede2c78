import type { Context } from 'hono'
import type { Session } from '../../system/session'
import type { CloudStore, Task } from './cloudStore'
import type { CloudTask } from '@/api/print'
import { Hono } from 'hono'
import { now } from '../../kit/dates'
import { answer, bodyOf, Refusal } from '../../kit/envelope'
import { newId } from '../../kit/make'
import { dictText } from '../../system/dictionaries'
import { filesOf, uploadedFile } from '../../system/files'
import { recordRoutes } from '../../system/recordRoutes'
import { CANCELLED, FAILED, PRINTED, WAITING } from './cloudStore'
import { PRINT_CATEGORIES } from './templates'

/** A waiting task is done when the app asks after it for the second time. */
const DONE_AT_REFRESH = 2

function shown(task: Task) {
  const name = dictText('print_status', task.printStatus)
  return { ...task, printStatusName: name, printStatusChs: name }
}

/** Cloud printers and their tasks. */
export function cloudRoutes(storeOf: CloudStore): Hono<Session> {
  const printersOf = (c: Context<Session>) => storeOf(c.var.tenant).printers
  const tasksOf = (c: Context<Session>) => storeOf(c.var.tenant).tasks

  function askedTask(c: Context<Session>): Task {
    const task = tasksOf(c).rows.find(({ taskId }) => taskId === c.req.query('taskId'))
    if (!task)
      throw new Refusal('打印任务不存在')
    return task
  }

  return new Hono<Session>()
    .basePath('/sys/busi/print/cloud')
    .route('/', recordRoutes(printersOf, { list: '/printer/list', detail: '/printer/findById', save: '/printer/save' }))
    .get('/printer/del/byid', c => answer(c, printersOf(c).remove(printersOf(c).find(c.req.query('id')).id)))
    .route('/', recordRoutes(tasksOf, { list: '/record/list/page' }, () => shown))
    .post('/record/save', async (c) => {
      const { printerId, printFileUrl, billCatId, billDetails = [], printTimes } = await bodyOf<CloudTask>(c)
      if (!printersOf(c).find(printerId).isEnable)
        throw new Refusal('该打印机已停用，请选择其他打印机')
      const [, fileId = ''] = /\/content\/(\d+)\.html$/.exec(printFileUrl ?? '') ?? []
      if (!uploadedFile(c, fileId))
        throw new Refusal('打印文件不存在')
      tasksOf(c).save({
        taskId: newId().slice(-12),
        printStatus: WAITING,
        printTime: now(),
        clientType: 30,
        clientTypeName: '手机端',
        billCatId: String(billCatId),
        billCatName: PRINT_CATEGORIES.get(String(billCatId)) ?? '',
        billNo: billDetails.map(({ billNo }) => billNo).join(','),
        printerId,
        printFileUrl,
        printTimes,
        refreshes: 0,
      })
      return answer(c, '')
    })
    .get('/record/cancel', (c) => {
      const task = askedTask(c)
      if (task.printStatus !== WAITING)
        throw new Refusal('只有等待打印的任务可以取消')
      task.printStatus = CANCELLED
      return answer(c)
    })
    .get('/record/refresh', (c) => {
      const task = askedTask(c)
      if (task.printStatus === WAITING && ++task.refreshes >= DONE_AT_REFRESH) {
        const printer = printersOf(c).rows.find(({ id }) => id === task.printerId)
        const fault = printer ? printer.fault : '打印机已解绑'
        Object.assign(task, fault ? { printStatus: FAILED, printResult: fault } : { printStatus: PRINTED })
      }
      return answer(c, shown(task))
    })
}

/** Where a cloud printer fetches its page, without a login. Anybody can upload anything: nothing of it may run. */
export const storedPages = new Hono<Session>()
  .get('/api/v1/biz/sys/file/info/oss/content/:file{\\d+\\.html}', (c) => {
    const page = filesOf(c.var.world).get(c.req.param('file').replace('.html', ''))
    return page ? c.body(page.bytes, 200, { 'Content-Type': 'text/html; charset=utf-8', 'Content-Security-Policy': 'sandbox' }) : c.notFound()
  })
