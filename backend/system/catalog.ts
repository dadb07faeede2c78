import type { DictItem, RowButton } from './dictionaries'
import type { PaperSource } from './paper'
import type { Report } from './reports'
import type { Caller } from './session'
import type { Setup } from './setup'
import type { Tenant, TenantName } from './tenants'
import type { SampleUser } from './users'

/** Work that waits for a user. */
export interface ToDo {
  billCatId: number
  billCatName: string
  billStateName: string
  /** The states that the list opens with. */
  billStates: string
  billCount: number
}

/** What an area adds to the things that all areas share. */
export interface Additions {
  /** An entry takes the place of an earlier one with the same code and value. */
  dictionaries?: DictItem[][]
  rowButtons?: RowButton[]
  /** Sample logins. */
  users?: SampleUser[]
  /** Where a sample tenant's business setup differs from the standard. */
  setup?: Partial<Record<TenantName, Setup>>
  /** By their code. */
  reports?: Record<string, Report>
  /** What can be printed besides bills, by the path of its print data. */
  papers?: Record<string, PaperSource>
  /** More filters for the list of customers, by their name. Each answers the ids of the customers that fit the wanted values. */
  customerFilters?: Record<string, (tenant: Tenant, wanted: string[]) => string[]>
  /** Work other than bills: those are counted by `waitingBills`. */
  toDos?: (caller: Caller) => ToDo[]
}

let additions: Additions[] = []

export function fillCatalog(areas: Additions[]): void {
  additions = areas
}

/** What the areas have added of one kind, in their order. */
export function added<Kind extends keyof Additions>(kind: Kind): NonNullable<Additions[Kind]>[] {
  return additions.flatMap(area => area[kind] ? [area[kind]] : [])
}
