import type { Context } from 'hono'
import type { Session } from '../../system/session'
import { Hono } from 'hono'
import { answer, bodyOf, Refusal } from '../../kit/envelope'
import { uploadedFile } from '../../system/files'
import { companyOf } from '../../system/tenants'
import { idCard, licence } from './samples/papers'

/** A picture smaller than this has no room for text. Tests use a tiny one to see the refusal. */
const LEGIBLE_BYTES = 2048

function requireLegible(c: Context<Session>, imageUrl: string): void {
  const file = uploadedFile(c, String(imageUrl).split('/').at(-1)!)
  if (!file || file.bytes.byteLength < LEGIBLE_BYTES)
    throw new Refusal('图片无法识别，请重新拍摄')
}

export const company = new Hono<Session>()
  .post('/prod/cust/company', async (c) => {
    const details = await bodyOf<Record<string, unknown>>(c)
    const { member, tenant } = c.var
    if (member.role !== 'manager' || details.tenantId !== tenant.tenantId)
      throw new Refusal('只有账套管理员可以修改公司信息')
    tenant.company = companyOf(details)
    tenant.hasEnrollCompany = true
    return answer(c)
  })
  .post('/sys/busi/ocr/license', async (c) => {
    const { imageUrl } = await bodyOf<{ imageUrl: string }>(c)
    requireLegible(c, imageUrl)
    return answer(c, licence)
  })
  .post('/sys/busi/ocr/idcard', async (c) => {
    const { imageUrl, cardSide } = await bodyOf<{ imageUrl: string, cardSide: 'FRONT' | 'BACK' }>(c)
    requireLegible(c, imageUrl)
    return answer(c, cardSide === 'BACK' ? idCard.BACK : idCard.FRONT)
  })
