import type { Session } from '../../system/session'
import type { Member } from '../../system/world'
import type { AdvancedQueryScheme } from '@/api/advancedQuery'
import { uniq } from 'es-toolkit'
import { Hono } from 'hono'
import { answer, bodyOf, Refusal } from '../../kit/envelope'
import { belongingTo, newId } from '../../kit/make'
import { kindsOf } from '../../master/kinds'
import { salesOf } from './sales'
import { customerTags } from './warnings'

const schemesOf = belongingTo<Member, Map<string, AdvancedQueryScheme>>(() => new Map())

const items = (values: unknown[]) => values.map(itemValue => ({ itemValue }))

/** What the filters and settings of the reports choose from, and the schemes that a user has saved. */
export const lookups = new Hono<Session>()
  .get('/customer/tag/list/all', c => answer(c, customerTags))
  .get('/report/query/return/reason', c =>
    answer(c, items(uniq(salesOf(c.var.tenant, { onlyReturn: true }).map(({ returnReason }) => returnReason)))))
  .get('/report/query/material/level', (c) => {
    const [, kinds] = Object.entries(kindsOf(c.var.tenant)).find(([tree]) => tree === c.req.query('billCat')) ?? []
    if (!kinds)
      throw new Refusal('没有这种分类')
    return answer(c, items(uniq(kinds.map(({ fullPath }) => fullPath.split('/').length - 1)).sort()))
  })
  .get('/sys/advanced/query/create', c => answer(c, newId()))
  .get('/sys/advanced/query/list', c =>
    answer(c, [...schemesOf(c.var.member).values()].filter(({ advancedQueryCode }) => advancedQueryCode === c.req.query('advancedQueryCode'))))
  .get('/sys/advanced/query/detail/byid', c => answer(c, schemesOf(c.var.member).get(c.req.query('setupDetailId') ?? '')))
  .post('/sys/advanced/query/save', async (c) => {
    const scheme = await bodyOf<AdvancedQueryScheme>(c)
    schemesOf(c.var.member).set(scheme.setupDetailId, scheme)
    return answer(c)
  })
