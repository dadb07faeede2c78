import type { Caller, Session } from '../../system/session'
import type { Tenant } from '../../system/tenants'
import type { VisitDetail } from '@/api/visit'
import { maxBy } from 'es-toolkit'
import { Hono } from 'hono'
import { CATS } from '../../../src/common/config/bills'
import { effectiveBills } from '../../bills/store'
import { answer } from '../../kit/envelope'
import { balanceOf, COMMON, debtOf, openItems } from '../../ledger/balances'
import { customersOf } from '../../master/customers'
import { employeesOf } from '../../master/staff'
import { openNotes } from './notes'
import { todaysVisit } from './signing'
import { visitsOf } from './store'
import { agoText } from './times'

function figuresOf(tenant: Tenant, customerId: string): Partial<VisitDetail> {
  const lastSale = effectiveBills(tenant, CATS.SALE.id).find(bill => bill.customerId === customerId)
  const finished = visitsOf(tenant).filter(visit => visit.customerId === customerId && visit.endTime && !visit.skipReason)
  const lastVisit = maxBy(finished, ({ startTime }) => Date.parse(startTime))
  return {
    lastRecordDateText: lastVisit && agoText(lastVisit.startTime),
    lastEmployeeName: employeesOf(tenant).rows.find(({ id }) => id === lastVisit?.employeeId)?.name,
    unitAmount: lastSale && Number(lastSale.saleAmount),
    lastBillingDateText: lastSale?.businessTime && agoText(lastSale.businessTime),
    receivableAmount: balanceOf(tenant, 'receivable', customerId),
    receivableCount: openItems(tenant, 'receivable', customerId).length,
    advanceReceiptsAmount: balanceOf(tenant, 'advance', customerId, COMMON),
    marketAmount: balanceOf(tenant, 'marketExpense', customerId),
    deferredReceivablesAmount: debtOf(tenant, customerId),
  }
}

function detailOf(caller: Caller, wanted?: string): VisitDetail {
  const { id: customerId, name, contacter, phone, address, iconPath, customerLevel, customerType, isStop } = customersOf(caller.tenant).find(wanted)
  const visit = todaysVisit(caller, customerId)
  const isCheckIn = Boolean(visit && !visit.skipReason)
  return {
    id: visit?.id ?? '',
    customerId,
    customerName: name,
    contacter,
    phone,
    address,
    iconPath,
    customerLevel,
    customerType,
    isStop,
    isCheckIn,
    isSignOut: isCheckIn && Boolean(visit?.endTime),
    isSkip: Boolean(visit?.skipReason),
    isClick: isCheckIn && !visit?.endTime,
    shorthandCount: openNotes(caller).filter(({ atCustomerIds }) => atCustomerIds.includes(customerId)).length,
    ...figuresOf(caller.tenant, customerId),
  }
}

export const detail = new Hono<Session>()
  .get('/customer/visit/detail', c => answer(c, detailOf(c.var, c.req.query('customerId'))))
