import type { Offer } from './offer'
import type { Line } from '@/api/bill'
import { figure } from '../lines/calculation'

/**
 * The lines of the bill that nobody has changed on the page of the offers: they keep what was set on
 * them since they were taken. By the ids of their sources. A gift and its line stay together, or neither.
 */
export function stayingLines<L extends Line>(offers: Offer<L>[], taken: L[], heldOf: (line: L) => Line | undefined): Map<string, Line> {
  const owners = new Map(offers.map(({ source: { id, parentId } }) => [id, parentId || id]))
  const isAsHeld = (line: L) => {
    const held = heldOf(line)
    return held && figure(held.quantity) === figure(line.quantity) && held.unitType === line.unitType
  }
  const changed = new Set(taken.filter(line => !isAsHeld(line)).map(({ id }) => owners.get(id)))
  return new Map(taken.filter(({ id }) => !changed.has(owners.get(id))).map(line => [line.id, heldOf(line)!]))
}

/** The lines of the bill: those that stay and those that were made anew in the order of the page, then all that the user has added beside them. */
export function withStaying(present: Line[], taken: Line[], staying: Map<string, Line>, made: Line[], sourceOf: (line: Line) => string | undefined): Line[] {
  const madeOf = new Map(made.map(line => [sourceOf(line), line]))
  return [
    ...taken.flatMap(({ id }) => staying.get(id) ?? madeOf.get(id) ?? []),
    ...[...made, ...present].filter(line => !sourceOf(line)),
  ]
}
