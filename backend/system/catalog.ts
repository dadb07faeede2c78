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
  /** More filters of the list of customers, by their name: the ids of those whom a wanted value lets through. */
  customerFilters?: Record<string, (tenant: Tenant, wanted: string[]) => string[]>
  /** Beside the bills that wait, which are counted for every type. */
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
