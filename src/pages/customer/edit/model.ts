import type { Customer, CustomerAddress, CustomerContact } from '@/api/customer'
import { cloneDeep, isNil, omitBy } from 'es-toolkit'
import { getDictText } from '@/common/utils/auth'
import { hasPeriod, SETTLEMENT } from '@/composables/records/settlement'

export type CustomerForm = Customer & { customerAddresss: CustomerAddress[], customerContacters: CustomerContact[] }

const USUAL_PERIOD = 30
const USUAL_DELIVERY_DATE = 4

/** A row gets its id when it is saved. */
export const blankAddress = (): CustomerAddress => ({ id: '', address: '', latitude: null, longitude: null, contacter: '', phone: '', remarks: '' })
export const blankContact = (): CustomerContact => ({ id: '', name: '', post: '', phone1: '', phone2: '', remarks: '' })

export function blankCustomer(): CustomerForm {
  return {
    id: '',
    code: '',
    name: '',
    customerAreaId: '',
    customerAreaName: '',
    isStop: false,
    isSupplier: false,
    isChainStore: false,
    isManageInvoices: false,
    deliveryMethod: 0,
    deliveryMethodChs: getDictText('0', 'delivery_method'),
    priceOrderKind: 0,
    priceOrderKindChs: getDictText('0', 'price_order_kind'),
    settlementMethod: SETTLEMENT.CASH,
    settlementMethodChs: getDictText(String(SETTLEMENT.CASH), 'settlement_method'),
    accountingPeriodDays: USUAL_PERIOD,
    expectedDeliveryDateType: USUAL_DELIVERY_DATE,
    expectedDeliveryDateTypeName: getDictText(String(USUAL_DELIVERY_DATE), 'expected_delivery_date_type'),
    customerAddresss: [blankAddress()],
    customerContacters: [blankContact()],
  }
}

/** Choices that the record holds twice, as an id and as its text: the names of both fields. */
const NAMED = {
  deliveryMethod: 'deliveryMethodChs',
  priceOrderKind: 'priceOrderKindChs',
  settlementMethod: 'settlementMethodChs',
  expectedDeliveryDateType: 'expectedDeliveryDateTypeName',
} as const

/** Of the month. A server may keep 0 where none is set. */
const dayOf = (day?: number | string) => Number(day) ? String(day) : ''

/** A stored customer, with the usual values for what he lacks. */
export function formOf(customer: Customer): CustomerForm {
  const { customerAddresss, customerContacters, accountingPeriodDays: days } = customer
  const blank = blankCustomer()
  // A stored choice that comes without its text must not get the text of the usual one.
  for (const [id, name] of Object.entries(NAMED)) {
    if (!isNil(customer[id as keyof typeof NAMED]))
      delete blank[name]
  }
  return {
    ...blank,
    // Without one he pays the whole price.
    discountRate: 100,
    ...omitBy(customer, isNil),
    // 0 is no limit.
    debtLimit: Number(customer.debtLimit) ? customer.debtLimit : undefined,
    accountingPeriodDays: hasPeriod(customer) ? days ?? USUAL_PERIOD : Number(days) || USUAL_PERIOD,
    reconciliationDate: dayOf(customer.reconciliationDate),
    paymentDate: dayOf(customer.paymentDate),
    customerAddresss: customerAddresss?.length ? customerAddresss : blank.customerAddresss,
    customerContacters: customerContacters?.length ? customerContacters : blank.customerContacters,
  }
}

type Row = CustomerAddress | CustomerContact

const fieldsOf = (row: Row) => Object.keys(row).filter(key => key !== 'id' && key !== 'customerId') as (keyof Row)[]

export const isFilled = (row: Row) => fieldsOf(row).some(key => row[key])

export function clearItem(row: Row): void {
  fieldsOf(row).forEach(key => row[key] = '')
}

/** Empty fields are left out. The server replaces the whole record, so they are empty there, too. */
export function bodyOf(form: CustomerForm): Partial<Customer> {
  const filled = <R extends Row>(rows: R[]) => rows.filter(isFilled).map(row => ({ ...row, customerId: form.id }))
  const body = {
    ...form,
    accountingPeriodDays: hasPeriod(form) ? form.accountingPeriodDays : undefined,
    customerAddresss: filled(form.customerAddresss),
    customerContacters: filled(form.customerContacters),
  }
  return cloneDeep(omitBy(body, value => isNil(value) || value === ''))
}
