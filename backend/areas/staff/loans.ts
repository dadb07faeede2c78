import type { Context } from 'hono'
import type { Session } from '../../system/session'
import type { LoanInfo, LoanQuery } from '@/api/loan'
import { Hono } from 'hono'
import { answer, bodyOf } from '../../kit/envelope'
import { Records } from '../../kit/records'
import { ownEmployee } from '../../master/staff'
import { loanOf, MAIN_PRODUCT, sampleProducts } from './loanSamples'

const applicationUrl = (c: Context) => `${new URL(c.req.url).origin}/mbiz/loan/application`

export function isBoss({ var: { member, tenant } }: Context<Session>): boolean {
  const { legalPersonName } = tenant.company
  return member.role === 'manager' || Boolean(legalPersonName && legalPersonName === ownEmployee(member)?.name)
}

function statusOf(c: Context<Session>, productId = MAIN_PRODUCT): LoanInfo {
  const { tenant } = c.var
  const standing = loanOf(tenant)
  if (!isBoss(c))
    return { isBoss: false }
  return { ...standing, productId, isBoss: true, hasBaseMaterial: tenant.hasEnrollCompany, loanApplyUrl: standing.hasDataAuth ? applicationUrl(c) : '' }
}

export const loans = new Hono<Session>()
  .basePath('/loan')
  .post('/limit/status', async c => answer(c, [statusOf(c, (await bodyOf<LoanQuery>(c)).productIdList?.[0])]))
  .post('/product/anon/detail/list', c => answer(c, sampleProducts(applicationUrl(c))))
  .get('/product/anon/byid', c => answer(c, new Records(sampleProducts(applicationUrl(c))).find(c.req.query('id'))))
  .get('/apply/url/xqb', c => answer(c, applicationUrl(c)))
