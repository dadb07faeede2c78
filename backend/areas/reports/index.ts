import type { Report } from '../../system/reports'
import type { Right } from '../../system/rights'
import type { Area } from '../area'
import { mapValues } from 'es-toolkit'
import { checkRight } from '../../system/session'
import { accounting } from './accounting'
import { currentViews } from './current'
import { dashboard } from './dashboard'
import { feeReports, operatingProfit, ratioTypes } from './fees'
import { home } from './home'
import { lookups } from './lookups'
import { returnedMoney } from './returnedMoney'
import { paidSales } from './samples'
import { saleDetail, saleStatistics } from './statistics'
import { tasks } from './tasks'
import { warnings } from './warnings'

/** Refuses the reports to users without the right: the app only hides the pages. */
function onlyWith(right: Right, reports: Record<string, Report>): Record<string, Report> {
  return mapValues(reports, (workOut): Report => (c, condition, taskId) => {
    checkRight(c.var.member, right)
    return workOut(c, condition, taskId)
  })
}

export const reports: Area = {
  routes: [tasks, home, lookups],
  dictionaries: [ratioTypes],
  samples: paidSales,
  reports: {
    ...currentViews,
    ...onlyWith('report:saling:query', { ...dashboard, ...saleStatistics }),
    ...onlyWith('report:saling:detail:query', saleDetail),
    ...onlyWith('report:profit:query', { ...returnedMoney, ...feeReports }),
    ...onlyWith('app:operating:profi:report', operatingProfit),
    ...onlyWith('bsd:customer:query', { ...accounting, ...warnings }),
  },
}
