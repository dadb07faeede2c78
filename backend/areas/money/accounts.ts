import type { Session } from '../../system/session'
import { Hono } from 'hono'
import { fundAccountsOf, incomeExpenditureItems } from '../../master/funds'
import { recordRoutes } from '../../system/recordRoutes'

export const accounts = new Hono<Session>()
  .route('/', recordRoutes(c => incomeExpenditureItems(c.var.tenant), { list: '/finance/income/expenditure/listPage' }))
  // Accounts that only take online payments are offered where these can be made.
  .route('/', recordRoutes(c => fundAccountsOf(c.var.tenant), { list: '/finance/fund/account/listPage' }, (_, { isQueryVirtualAcct }) =>
    account => account.acctAttr && !isQueryVirtualAcct ? undefined : account))
