import { omit, pickBy } from 'es-toolkit'
import { holds } from '@/common/utils/content'

// A bill as it was typed on this phone, beside the one that the server has.

/** What the user reads on any bill, whatever the server works out besides. */
const READ = new Set([
  ['customerId', 'supplierId', 'otherCompanyId', 'warehouseId', 'outWarehouseId', 'inWarehouseId', 'handledBy', 'departmentId'],
  ['title', 'summary', 'remarks', 'attachments', 'address', 'contacter', 'phone', 'expectedDeliveryDate', 'deliveryMethod', 'driverId'],
  ['goodsId', 'unitType', 'unitQuantity', 'quantity', 'unitPrice', 'unitAmount', 'manufactureDate', 'returnReason', 'saleSpecialCode'],
  ['incomeExpenditureCode', 'reimburseAmount', 'writeoffAmount', 'advanceReceiptsAmount', 'preferentialAmount', 'differenceAmount', 'receiptAmount'],
  ['paymentType', 'fundAccountId', 'employeeId', 'paymentAmount', 'offsetAmount', 'eraseOddAmount', 'receivableAmount', 'payableAmount', 'amount'],
].flat())

const isNested = (value: unknown): value is object => typeof value === 'object' && value !== null

function asRead(value: object): object {
  if (Array.isArray(value))
    return value.filter(isNested).map(asRead)
  const fields = Object.entries(value).filter(([name, field]) => isNested(field) || READ.has(name))
  return Object.fromEntries(fields.map(([name, field]) => [name, isNested(field) ? asRead(field) : field]))
}

/** Whether the user would read on the stored bill what he has sent. What its lines come to is worked out by the server. */
export const readsLike = (stored: object, sent: object) => holds(asRead(stored), omit(asRead(sent) as { unitAmount?: unknown }, ['unitAmount']))

const STEPS = ['create', 'update', 'valid', 'red', 'cancel', 'commit', 'examine']

/** What the server says of a bill, and nobody types. */
const OF_SERVER = new Set([
  ['id', 'billId', 'billCatId', 'billState', 'billStateName', 'verifyState', 'overStatus', 'dispatchState', 'billPayState', 'billPayStateName', 'tblActions'],
  STEPS.flatMap(step => [`${step}Name`, `${step}Time`]),
].flat())

/** What its payments come to, each kind by itself. */
const WORKED_OUT = /^payment.+Amount$/

/** Left empty, they are filled in by the server. */
const FILLED_IN = new Set(['billNo', 'businessTime'])

/**
 * That bill of the server, with all that was typed on this phone. `body` is what a save sends, and `without`
 * names what isn't to be taken over. What says the same stays as the server writes it.
 */
export function withTyped<B extends object>(bill: B, typed: B, body: (bill: B) => object, without: readonly (keyof B)[] = []): B {
  const [known, sent] = [bill, typed].map(side => body(side) as Partial<B>)
  const isTyped = (value: unknown, name: keyof B) => value !== undefined
    && !OF_SERVER.has(name as string)
    && !WORKED_OUT.test(name as string)
    && (value || !FILLED_IN.has(name as string))
    && ((bill[name] ?? '') === '' || !(holds(bill[name], value) || (name in sent && holds(known[name], sent[name]))))
  return { ...bill, ...pickBy(omit(typed, [...without]) as B, isTyped as never) }
}

interface Lined<L> { billDetail?: L[] }

/** The lines that the server hasn't got. */
export function addedTo<L extends { id: string }>(stored: Lined<L>, { billDetail = [] }: Lined<L>): L[] {
  const storedIds = new Set(stored.billDetail?.map(({ id }) => id))
  return billDetail.filter(({ id }) => !storedIds.has(id))
}

export const countOf = (lines: unknown[]) => lines.length ? `${lines.length}种商品` : ''
