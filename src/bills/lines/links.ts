import type { Line } from '@/api/bill'
import { figure } from './calculation'

/** A line and its gift are edited together, whichever of them was tapped. */
export function forEditor(lines: Line[], tapped: Line): Line {
  if (!tapped.parentId)
    return { ...tapped, gift: lines.find(({ parentId }) => parentId === tapped.id) }
  const main = lines.find(({ id }) => id === tapped.parentId)
  return main ? { ...main, gift: tapped } : { ...tapped, parentId: '' }
}

/** Whether the line came with other goods on the bill, and can't be removed alone. On a return of a sale each line stands by itself. */
export function cameAlong({ associatedFlag, billRelationId }: Pick<Line, 'associatedFlag' | 'billRelationId'>): boolean {
  return Boolean(associatedFlag && !billRelationId)
}

/** Removes the lines with these ids, and the gifts that belong to them. */
export function withoutLines(lines: Line[], gone: Set<string>): Line[] {
  return lines.filter(({ id, parentId }) => !gone.has(id) && !(parentId && gone.has(parentId)))
}

/** The bill's lines after an edit. If the editor doesn't give back the opened line or its gift, the user has emptied it, and it is removed. */
export function withEdited(lines: Line[], opened: Line, edited: Line[]): Line[] {
  const answers = new Map(edited.map(line => [line.id, line]))
  const isGone = ({ id }: Line) => !answers.has(id) && (id === opened.id || id === opened.gift?.id)
  const known = new Set(lines.map(({ id }) => id))
  const added = edited.filter(({ id }) => !known.has(id))
  // Refused goods stand right behind the line with which they were delivered.
  const reversing = ({ id }: Line) => added.filter(({ parentId1 }) => parentId1 === id)
  const placed = lines.filter(line => !isGone(line)).flatMap(line => [answers.get(line.id) ?? line, ...reversing(line)])
  return [...placed, ...added.filter(line => !placed.includes(line))]
}

/** Copies the lines that have a quantity, with new ids, for another bill. A gift stays with its goods, if these are copied too. */
export async function underNewIds(lines: Line[], newIds: (count: number) => Promise<string[]>): Promise<Line[]> {
  const taken = lines.filter(({ quantity }) => figure(quantity))
  const fresh = await newIds(taken.length)
  const ids = new Map(taken.map(({ id }, place) => [id, fresh[place]]))
  return taken.map((line, place) => ({ ...line, id: fresh[place], parentId: ids.get(line.parentId ?? '') ?? '' }))
}
