import type { Offer } from './offer'
import type { Line } from '@/api/bill'
import { figure } from '../lines/calculation'

/**
 * The lines of the bill that stay as they are, since the user hasn't changed their quantity or unit on the page where lines
 * are taken: so a price that he has set elsewhere isn't lost. The key of each is the id of its `source`. A gift and its line
 * both stay, or neither does.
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

/** All lines of the bill: those from the document, unchanged (`staying`) or new (`made`), in the order of the page; then the others. */
export function withStaying(present: Line[], taken: Line[], staying: Map<string, Line>, made: Line[], sourceOf: (line: Line) => string | undefined): Line[] {
  const madeOf = new Map(made.map(line => [sourceOf(line), line]))
  return [
    ...taken.flatMap(({ id }) => staying.get(id) ?? madeOf.get(id) ?? []),
    ...[...made, ...present].filter(line => !sourceOf(line)),
  ]
}
