import type { MapView, Point } from './types'

/** At scale 0 the world is this many pixels wide; each step doubles that. */
const WORLD = 256
const SCALES = { least: 3, most: 17 }

/** Pixels that stay free around what is fitted, for markers and buttons. */
const MARGIN = 64

/** A place as records hold it; nothing where they hold none. */
export function pointOf(place: { latitude?: unknown, longitude?: unknown }): Point | undefined {
  const [latitude, longitude] = [place.latitude, place.longitude].map(degrees => Number.parseFloat(String(degrees)))
  return Number.isFinite(latitude) && Number.isFinite(longitude) ? { latitude, longitude } : undefined
}

/** The place of a point on a flat map of the world: `x` eastwards and `y` southwards, both from 0 to 1. */
function flat({ latitude, longitude }: Point) {
  const radians = latitude * Math.PI / 180
  return { x: longitude / 360 + 0.5, y: 0.5 - Math.asinh(Math.tan(radians)) / (2 * Math.PI) }
}

function round(x: number, y: number): Point {
  return { longitude: (x - 0.5) * 360, latitude: Math.atan(Math.sinh((0.5 - y) * 2 * Math.PI)) * 180 / Math.PI }
}

function rangeOf(values: number[]) {
  const [least, most] = [Math.min(...values), Math.max(...values)]
  return { middle: (least + most) / 2, span: most - least }
}

/** The closest view in which a map of that size shows all the points. */
export function fitView(points: Point[], size: { width: number, height: number }): Required<MapView> {
  const places = points.map(flat)
  const across = rangeOf(places.map(({ x }) => x))
  const down = rangeOf(places.map(({ y }) => y))
  const room = (edge: number) => Math.max(edge - 2 * MARGIN, 1) / WORLD
  const scale = Math.floor(Math.log2(Math.min(room(size.width) / across.span, room(size.height) / down.span)))
  return { ...round(across.middle, down.middle), scale: Math.max(SCALES.least, Math.min(SCALES.most, scale)) }
}

/** The point that lies at a certain share of a path's length: 0 is its start, 1 its end. */
export function pointAlong(path: Point[], share: number): Point {
  const places = path.map(flat)
  const legs = places.slice(1).map((to, index) => Math.hypot(to.x - places[index].x, to.y - places[index].y))
  let left = share * legs.reduce((sum, leg) => sum + leg, 0)

  for (const [index, leg] of legs.entries()) {
    if (left < leg) {
      const [from, to] = [places[index], places[index + 1]]
      return round(from.x + (to.x - from.x) * left / leg, from.y + (to.y - from.y) * left / leg)
    }
    left -= leg
  }
  return path[path.length - 1]
}
