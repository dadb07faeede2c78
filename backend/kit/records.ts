import { Refusal } from './envelope'
import { newId } from './make'

export interface Row {
  id: string
}

export interface ListQuery {
  data?: Record<string, unknown>
  page?: { current?: number, size?: number, orders?: { column: string, asc: boolean }[] }
}

export interface Page<R> {
  records: R[]
  total: number
  pages: number
  current: number
  size: number
  aggregate?: Record<string, unknown>
}

type Node<R> = R & {
  children: Node<R>[]
  /** 1 at the root. */
  treeLevel: number
  /** The ids from the root down to the node, each behind a "/". */
  fullPath: string
  /** 1 for a node without children. */
  isExtremity: 0 | 1
}

const GONE = '记录不存在或已被删除'

/** `data` holds the other filters: a range of dates comes in three parts. */
export type Filter<R> = (row: R, wanted: unknown, data: Record<string, unknown>) => boolean

/** A record as a caller sees it, with what the query adds to it; nothing for one that is closed to him. */
export type View<R> = (row: R) => R | undefined

interface Rules<R> {
  /** By the name that the app sends in `data`. Names without a filter and empty values change nothing. */
  filters?: Record<string, Filter<R>>
  /** By the column that the app may ask for; any other column is refused. */
  sorts?: Record<string, (row: R) => string | number | undefined>
  /** Sums over all that was found, for lists that show them. */
  aggregate?: (found: R[]) => Record<string, unknown>
  /** A new record goes to the end: what a list begins with stays the same. */
  addsLast?: boolean
  /** Says why a record can't be saved, if so. */
  objection?: (record: R, rows: R[]) => string | undefined
}

/** Filter: one of the fields contains the searched text. */
export function containedIn<R>(...fields: (keyof R)[]): Filter<R> {
  return (row, wanted) => fields.some(field => String(row[field] ?? '').includes(String(wanted).trim()))
}

/** Filter: the field is the wanted value, or one of them. Numbers and texts count alike. */
export function equalTo<R>(field: keyof R): Filter<R> {
  return (row, wanted) => among(wanted, row[field])
}

/** Whether a value is the wanted one, or one of them. */
export function among(wanted: unknown, value: unknown): boolean {
  return [wanted].flat().some(one => String(one) === String(value))
}

function isEmpty(value: unknown): boolean {
  return value === undefined || value === null || value === '' || (Array.isArray(value) && !value.length)
}

function compare(a: string | number = '', b: string | number = ''): number {
  return typeof a === 'number' && typeof b === 'number' ? a - b : String(a).localeCompare(String(b), 'zh', { numeric: true })
}

/** The records of one kind that one tenant or member has: `const customersOf = belongingTo((tenant: Tenant) => new Records(…))`. */
export class Records<R extends Row> {
  private readonly deleted = new Set<string>()

  constructor(readonly rows: R[], private readonly rules: Rules<R> = {}) {}

  page({ data = {}, page = {} }: ListQuery, view: View<R> = row => row): Page<R> {
    const current = Number(page.current) || 1
    const size = Number(page.size) || 20
    const found = this.sort(this.filter(data ?? {}, view), page.orders)
    return {
      records: found.slice((current - 1) * size, current * size),
      total: found.length,
      pages: Math.ceil(found.length / size),
      current,
      size,
      ...this.rules.aggregate && { aggregate: this.rules.aggregate(found) },
    }
  }

  /** All that the filters let through. */
  filter(data: Record<string, unknown>, view: View<R> = row => row): R[] {
    const active = Object.entries(this.rules.filters ?? {}).filter(([name]) => !isEmpty(data[name]))
    return this.rows
      .flatMap(row => view(row) ?? [])
      .filter(row => active.every(([name, matches]) => matches(row, data[name], data)))
  }

  find(id: unknown, view: View<R> = row => row): R {
    const row = this.rows.find(row => row.id === id)
    const seen = row && view(row)
    if (!seen)
      throw new Refusal(GONE)
    return seen
  }

  /** The stored record that a save changes, if any. Refuses a deleted one: a form that was still open must not bring it back. */
  known(id?: string): R | undefined {
    if (id && this.deleted.has(id))
      throw new Refusal(GONE)
    return this.rows.find(row => row.id === id)
  }

  /** Changes the record with this id, field by field, or adds a new one on top. */
  save(record: Partial<R>): R {
    const known = this.known(record.id)
    const saved = { ...known, ...record, id: record.id || newId() } as R
    const objection = this.rules.objection?.(saved, this.rows.filter(row => row !== known))
    if (objection)
      throw new Refusal(objection)
    if (known)
      return Object.assign(known, saved)
    this.rows.splice(this.rules.addsLast ? this.rows.length : 0, 0, saved)
    return saved
  }

  /** Tells whether there was such a record. */
  remove(id: string): boolean {
    const index = this.rows.findIndex(row => row.id === id)
    if (index >= 0) {
      this.rows.splice(index, 1)
      this.deleted.add(id)
    }
    return index >= 0
  }

  private sort(rows: R[], orders: { column: string, asc: boolean }[] = []): R[] {
    const keys = orders.map(({ column, asc }) => {
      const key = Object.hasOwn(this.rules.sorts ?? {}, column) && this.rules.sorts?.[column]
      if (!key)
        throw new Refusal(`不能按“${column}”排序`)
      return { key, direction: asc ? 1 : -1 }
    })
    return [...rows].sort((a, b) => {
      for (const { key, direction } of keys) {
        const order = compare(key(a), key(b)) * direction
        if (order)
          return order
      }
      return 0
    })
  }
}

/** Nests records under the one that their `parentId` names; those without are the roots. */
export function treeOf<R extends Row & { parentId?: string }>(rows: R[], parent?: Node<R>): Node<R>[] {
  return rows.filter(row => row.parentId === parent?.id).map((row) => {
    const node: Node<R> = {
      ...row,
      children: [],
      treeLevel: (parent?.treeLevel ?? 0) + 1,
      fullPath: `${parent?.fullPath ?? ''}/${row.id}`,
      isExtremity: 0,
    }
    node.children = treeOf(rows, node)
    node.isExtremity = node.children.length ? 0 : 1
    return node
  })
}
