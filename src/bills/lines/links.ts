import type { Line } from '@/api/bill'
import { figure } from './calculation'

/** A line and its gift are edited together, whichever of them was tapped. */
export function forEditor(lines: Line[], tapped: Line): Line {
  if (!tapped.parentId)
    return { ...tapped, gift: lines.find(({ parentId }) => parentId === tapped.id) }
  const main = lines.find(({ id }) => id === tapped.parentId)
  return main ? { ...main, gift: tapped } : { ...tapped, parentId: '' }
}

/** It came along with goods of the same bill, and goes with them. What comes back from a sale is counted by itself. */
export function cameAlong({ associatedFlag, billRelationId }: Pick<Line, 'associatedFlag' | 'billRelationId'>): boolean {
  return Boolean(associatedFlag && !billRelationId)
}

/** A gift goes with its goods. */
export function withoutLines(lines: Line[], gone: Set<string>): Line[] {
  return lines.filter(({ id, parentId }) => !gone.has(id) && !(parentId && gone.has(parentId)))
}

/** The lines after the editor has answered: what was opened and didn't come back has been emptied there. */
export function withEdited(lines: Line[], opened: Line, edited: Line[]): Line[] {
  const answers = new Map(edited.map(line => [line.id, line]))
  const isGone = ({ id }: Line) => !answers.has(id) && (id === opened.id || id === opened.gift?.id)
  const known = new Set(lines.map(({ id }) => id))
  const added = edited.filter(({ id }) => !known.has(id))
  // A line that takes another back stands right behind it.
  const reversing = ({ id }: Line) => added.filter(({ parentId1 }) => parentId1 === id)
  const placed = lines.filter(line => !isGone(line)).flatMap(line => [answers.get(line.id) ?? line, ...reversing(line)])
  return [...placed, ...added.filter(line => !placed.includes(line))]
}

/** Two bills share no line. A gift follows its line, if that is taken too. */
export async function underNewIds(lines: Line[], newIds: (count: number) => Promise<string[]>): Promise<Line[]> {
  const taken = lines.filter(({ quantity }) => figure(quantity))
  const fresh = await newIds(taken.length)
  const ids = new Map(taken.map(({ id }, place) => [id, fresh[place]]))
  return taken.map((line, place) => ({ ...line, id: fresh[place], parentId: ids.get(line.parentId ?? '') ?? '' }))
}
