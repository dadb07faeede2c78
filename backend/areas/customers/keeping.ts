import type { Context } from 'hono'
import type { Session } from '../../system/session'
import type { Customer } from '@/api/customer'
import dayjs from 'dayjs'
import { Hono } from 'hono'
import { billsOf } from '../../bills/store'
import { answer, bodyOf, Refusal } from '../../kit/envelope'
import { newId } from '../../kit/make'
import { chainCustomersOf, customersOf, storesOf } from '../../master/customers'
import { employeesOf } from '../../master/staff'
import { demand, holds, outcome, proposedCode, refuseUsedCode, trailOf } from '../../system/keeping'
import { requireRight } from '../../system/session'

type Fields = readonly (keyof Customer)[]

/** The fields of the customer form, in two groups: there is a right to change only the address, and one for all the rest. */
const ADDRESS: Fields = ['address', 'latitude', 'longitude']
const REST = [
  ['code', 'name', 'isStop', 'customerAreaId', 'customerAreaName', 'customerType', 'customerLevel', 'salesmanId', 'salesmanName'],
  ['isSupplier', 'supplierId', 'supplierName', 'isChainStore', 'chainCustomerId', 'chainCustomerName'],
  ['contacter', 'phone', 'iconPath', 'attachments', 'customerAddresss', 'customerContacters'],
  ['priceOrderKind', 'applySupplyPrice', 'applySupplyPriceName', 'discountRate', 'deliveryMethod', 'expectedDeliveryDateType'],
  ['settlementMethod', 'accountingPeriodDays', 'reconciliationDate', 'paymentDate', 'debtLimit', 'overrunRule'],
  ['businessLicense', 'dutyParagraph', 'legalPerson', 'areaSize', 'website', 'email', 'zipCode', 'fax', 'isManageInvoices', 'remarks'],
  ['bankOfDeposit', 'titleOfAccount', 'bankAccount', 'accountRemark'],
].flat() as Fields

const SAME_DAY = 1

function openFields(c: Context<Session>, known?: Customer): Fields {
  if (!known) {
    demand(c, 'bsd:customer:new')
    return [...ADDRESS, ...REST]
  }
  demand(c, 'bsd:customer:edit', 'bsd:customer:editaddr', 'bsd:customer:editexcludeaddr')
  return [
    ...holds(c, 'bsd:customer:edit', 'bsd:customer:editaddr') ? ADDRESS : [],
    ...holds(c, 'bsd:customer:edit', 'bsd:customer:editexcludeaddr') ? REST : [],
  ]
}

/** A field that is left out has been emptied. */
function save(c: Context<Session>, sent: Partial<Customer>): Customer {
  const { tenant } = c.var
  const customers = customersOf(tenant)
  const known = customers.known(sent.id)
  const changes = Object.fromEntries(openFields(c, known).map(field => [field, sent[field]]))
  const customer = { ...known, ...changes, id: sent.id, ...trailOf(c, known) }
  if (!customer.id || !customer.name || !customer.code || !customer.customerAreaId)
    throw new Refusal('客户名称、编号和片区不能为空')
  refuseUsedCode(customer, customers.rows)

  const salesman = employeesOf(tenant).rows.find(({ id }) => id === customer.salesmanId)
  return customers.save({
    ...customer,
    salesmanDeptId: salesman?.departmentId,
    salesmanDeptName: salesman?.departmentName,
    expectedDeliveryDate: dayjs().add(customer.expectedDeliveryDateType === SAME_DAY ? 0 : 1, 'day').format('YYYY-MM-DD'),
  })
}

/** The app deletes chains by the same call as customers. */
function remove(c: Context<Session>, id: string) {
  const { tenant } = c.var
  const isChain = chainCustomersOf(tenant).rows.some(chain => chain.id === id)
  demand(c, isChain ? 'bsd:chain:customer:delete' : 'bsd:customer:delete')
  const objection = (storesOf(tenant, id).length > 0 && '该连锁客户下还有门店，不能删除')
    || (billsOf(tenant).rows.some(({ customerId }) => customerId === id) && '该客户已被单据使用，不能删除')
    || (!(isChain ? chainCustomersOf : customersOf)(tenant).remove(id) && '记录不存在或已被删除')
  return outcome(objection, '删除成功')
}

export const keeping = new Hono<Session>()
  .get('/customer/create', requireRight('bsd:customer:new'), c =>
    answer(c, { id: newId(), code: proposedCode('K', customersOf(c.var.tenant).rows), discountRate: 100 }))
  .post('/customer/save', async c => answer(c, save(c, await bodyOf(c)).id))
  .post('/customer/delete', async c => answer(c, (await bodyOf<Customer[]>(c)).map(({ id }) => remove(c, id))))
