import type { MapLabel, MapMarker, MapView, Point } from './types'
import { divIcon, GridLayer, layerGroup, map, marker, polyline, tileLayer } from 'leaflet'
import { TRACK_LOOK, USUAL_SCALE } from './types'
import 'leaflet/dist/leaflet.css'

/** Address of the map's pictures, with {z}, {x} and {y}. They must be drawn in GCJ-02. */
const TILES: string = import.meta.env.VITE_MAP_TILES || ''

const SVG = 'http://www.w3.org/2000/svg'
/** Enough for a line that winds over the whole screen. */
const ARROWS = '› '.repeat(600)

let tracks = 0

const place = ({ latitude, longitude }: Point): [number, number] => [latitude, longitude]

function labelOf({ text, color, bgColor, x, y }: MapLabel): HTMLElement {
  const label = document.createElement('span')
  label.className = 'map-label'
  label.textContent = text
  Object.assign(label.style, { color, background: bgColor, left: `${x}px`, top: `${y}px` })
  return label
}

function pictureOf({ path, width, height, isCentred }: NonNullable<MapMarker['icon']>): HTMLElement {
  const picture = Object.assign(new Image(width, height), { src: path, alt: '' })
  Object.assign(picture.style, { left: `${-width / 2}px`, top: `${isCentred ? -height / 2 : -height}px` })
  return picture
}

function pinOf(wanted: MapMarker) {
  const html = document.createElement('div')
  if (wanted.icon)
    html.append(pictureOf(wanted.icon))
  if (wanted.label)
    html.append(labelOf(wanted.label))
  return marker(place(wanted), { icon: divIcon({ html, className: 'map-pin', iconSize: [0, 0] }), interactive: false, keyboard: false })
}

/** Arrows are letters written along the line: the browser turns them, and spaces them anew at every scale. */
function arrowsOn(line: Element): Element {
  line.id = `map-track-${++tracks}`
  const letters = document.createElementNS(SVG, 'textPath')
  letters.setAttribute('href', `#${line.id}`)
  letters.textContent = ARROWS
  const arrows = document.createElementNS(SVG, 'text')
  arrows.setAttribute('class', 'map-arrows')
  // The letters would stand on the line: this moves them down onto its middle.
  arrows.setAttribute('dy', '0.27em')
  arrows.append(letters)
  line.after(arrows)
  return arrows
}

const lookOf = ({ icon, label }: MapMarker) => `${icon?.path} ${label?.text}`

/** Draws a map into an element. Where map tiles are missing, a grid shows how the map moves. */
export function drawMap(element: HTMLElement, onTap: () => void) {
  const drawn = map(element, { zoomControl: false, attributionControl: false, trackResize: false, minZoom: 3, maxZoom: 18 })
  new GridLayer({ className: 'map-grid' }).addTo(drawn)
  if (TILES)
    tileLayer(TILES).addTo(drawn)
  drawn.on('click', onTap)

  // While another page covers this one, the element has no height: the map then keeps its size.
  const sizes = new ResizeObserver(() => element.clientHeight && drawn.invalidateSize())
  sizes.observe(element)

  let pins = new Map<MapMarker['id'], { look: string, pin: ReturnType<typeof pinOf> }>()
  const track = layerGroup().addTo(drawn)
  let arrows: Element | undefined

  function show(view: MapView) {
    drawn.setView(place(view), view.scale ?? drawn.getZoom() ?? USUAL_SCALE, { animate: false })
  }

  function mark(markers: MapMarker[]) {
    const before = pins
    pins = new Map()
    for (const wanted of markers) {
      const look = lookOf(wanted)
      const known = before.get(wanted.id)
      if (known?.look === look) {
        known.pin.setLatLng(place(wanted))
        before.delete(wanted.id)
        pins.set(wanted.id, known)
      }
      else {
        pins.set(wanted.id, { look, pin: pinOf(wanted).addTo(drawn) })
      }
    }
    before.forEach(({ pin }) => pin.remove())
  }

  function trace(points: Point[]) {
    arrows?.remove()
    track.clearLayers()
    if (points.length < 2)
      return
    const line = polyline(points.map(place), { color: TRACK_LOOK.color, weight: TRACK_LOOK.width, className: 'map-track', interactive: false })
    arrows = arrowsOn(line.addTo(track).getElement()!)
  }

  function remove() {
    sizes.disconnect()
    drawn.remove()
  }

  return { show, mark, trace, remove }
}
