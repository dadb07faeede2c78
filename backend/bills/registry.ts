import type { Context } from 'hono'
import type { Row } from '../kit/records'
import type { Session } from '../system/session'
import type { Tenant } from '../system/tenants'
import type { Amendment, BillType, Stored } from './billType'
import { Refusal } from '../kit/envelope'

/** What an area adds to the bills. */
export interface BillAdditions {
  billTypes?: BillType[]
  amendments?: Amendment[]
  /** Booked one by one as they come, without checks, after those of the areas before. */
  samples?: (tenant: Tenant) => Iterable<Stored>
  /** Other records that its samples add to: they are kept and copied together with the sample bills. */
  filledBySamples?: (tenant: Tenant) => { rows: Row[] }
  /** The sample bills that the caller finds parked. */
  parked?: (c: Context<Session>) => Stored[]
}

let types: BillType[] = []
let samples: NonNullable<BillAdditions['samples']>[] = []
let filled: NonNullable<BillAdditions['filledBySamples']>[] = []
let parked: NonNullable<BillAdditions['parked']>[] = []

function amended(type: BillType, more: Amendment): BillType {
  return {
    ...type,
    checks: [...type.checks ?? [], ...more.checks ?? []],
    objection: (...asked) => type.objection?.(...asked) ?? more.objection?.(...asked),
    postings: (...asked) => [...type.postings?.(...asked) ?? [], ...more.postings?.(...asked) ?? []],
    follow: (...asked) => [type, more].forEach(({ follow }) => follow?.(...asked)),
    shown: (bill, tenant) => [type, more].reduce((bill, { shown }) => shown?.(bill, tenant) ?? bill, bill),
    detail: (bill, c) => [type, more].reduce((bill, { detail }) => detail?.(bill, c) ?? bill, bill),
    filters: tenant => ({ ...type.filters?.(tenant), ...more.filters?.(tenant) }),
  }
}

export function registerBills(areas: BillAdditions[]): void {
  const amendments = areas.flatMap(area => area.amendments ?? [])
  types = areas
    .flatMap(area => area.billTypes ?? [])
    .map(type => amendments.filter(({ cats }) => cats.includes(type.cat.id)).reduce(amended, type))
  samples = areas.flatMap(area => area.samples ?? [])
  filled = areas.flatMap(area => area.filledBySamples ?? [])
  parked = areas.flatMap(area => area.parked ?? [])
}

export const billTypes = () => types
export const billSamples = () => samples
export const filledBySamples = (tenant: Tenant) => filled.map(records => records(tenant))
export const parkedSamples = (c: Context<Session>) => parked.flatMap(samples => samples(c))

export function typeOf(billCatId: number | string): BillType {
  const type = types.find(({ cat }) => cat.id === Number(billCatId))
  if (!type)
    throw new Refusal('没有这种单据')
  return type
}
