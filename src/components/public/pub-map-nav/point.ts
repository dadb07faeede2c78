export type Coordinate = number | string | null

/** 0 is a coordinate like any other. */
export function isPoint(...coordinates: (Coordinate | undefined)[]): boolean {
  return coordinates.every(coordinate => coordinate || coordinate === 0)
}
