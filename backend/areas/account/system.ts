import type { Session } from '../../system/session'
import { Hono } from 'hono'
import { CATS } from '../../../src/common/config/bills'
import { answer, bodyOf, Refusal } from '../../kit/envelope'
import { newId } from '../../kit/make'
import { treeOf } from '../../kit/records'
import { categories } from '../../system/categories'
import { entriesOf } from '../../system/dictionaries'
import { findFile, storeFile } from '../../system/files'

const MOST_IDS = 1000

/** What every area needs: ids, files, and the kinds of bills. */
export const system = new Hono<Session>()
  .get('/kinds/create', c => answer(c, newId()))
  .get('/sys/sort/gen/id', (c) => {
    const count = Number(c.req.query('genCnt') ?? 1)
    if (!Number.isInteger(count) || count < 1 || count > MOST_IDS)
      throw new Refusal(`一次可以生成1-${MOST_IDS}个编号`)
    return answer(c, Array.from({ length: count }, newId))
  })
  .post('/sys/file/info/oss/upload', async (c) => {
    const { file } = await c.req.parseBody()
    if (!(file instanceof File))
      throw new Refusal('请选择要上传的文件')
    return answer(c, await storeFile(c, file))
  })
  .post('/sys/file/info/listbyIds', async (c) => {
    const { data } = await bodyOf<{ data?: { fileIds?: string[] } }>(c)
    const records = (data?.fileIds ?? []).flatMap(id => findFile(c, id) ?? [])
    return answer(c, { records, total: records.length, pages: 1, current: 1, size: 9999 })
  })
  .post('/sys/busi/print/tree', c => answer(c, treeOf(categories)))
  .get('/sys/query/date/type', (c) => {
    const own = entriesOf(`query_date_type_${c.req.query('billCatId')}`)
    return answer(c, own.length ? own : entriesOf('query_date_type'))
  })
  .get('/sys/busi/billcat/detail', (c) => {
    const cat = Object.values(CATS).find(({ code }) => code === c.req.query('code'))
    if (!cat)
      throw new Refusal('没有这种单据')
    return answer(c, { id: String(cat.id), code: cat.code, name: cat.name, billNoIsAllowEdit: false, tbList: [10] })
  })
