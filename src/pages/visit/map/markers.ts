import type { MapCustomer } from '@/api/customer'
import type { MapMarker, Point } from '@/platform/map/types'
import { truncateString } from '@/common/utils/textWidth'
import { pointOf } from '@/platform/map/geometry'

const LABEL_LENGTH = 8
const ABOVE = -65

const PIN = { path: '/static/img/map/cusPosition@3x.png', width: 24, height: 30 }
const START = { path: '/static/img/map/start@3x.png', width: 32, height: 32, isCentred: true }
const END = { ...START, path: '/static/img/map/end@3x.png' }

/** A pin with his name for each customer who has a place. */
export function customerPins(customers: MapCustomer[]): MapMarker[] {
  return customers.flatMap((customer, id) => {
    const point = pointOf(customer)
    const text = truncateString(customer.name ?? '', LABEL_LENGTH)
    const x = text.length > LABEL_LENGTH ? -7 * LABEL_LENGTH : -8 * text.length
    return point ? [{ id, ...point, icon: PIN, label: { text, color: '#182948', bgColor: '#FFFFFF', x, y: ABOVE } }] : []
  })
}

/** Today's track has no end yet. */
export function trackEnds(track: Point[], isToday: boolean): MapMarker[] {
  const start = track.slice(0, 1).map(point => ({ id: 'start', ...point, icon: START }))
  return track.length > 1 && !isToday ? [...start, { id: 'end', ...track[track.length - 1], icon: END }] : start
}

export function stopLabel(point: Point, time: string): MapMarker {
  return { id: 0, ...point, label: { text: truncateString(time, LABEL_LENGTH), color: '#ffffff', bgColor: '#1A8BFF', x: -25, y: ABOVE } }
}
