import { filled, picture, place, shape, twoTone } from './shapes.mjs'
import { theme } from './theme.mjs'

const white = theme('card')
const accent = theme('accent')

const glyph = (name, colour, weight = 'bold') => picture(256, 256, filled(shape(name, weight), colour))

/** A round mark with a white rim, which stands out on any map. */
function disc(colour, name) {
  return picture(256, 256, `<circle cx="128" cy="128" r="116" fill="${colour}" stroke="${white}" stroke-width="20"/>`, place(filled(shape(name, 'fill'), white), 128, 128, 130))
}

/** Its tip is the middle of the lower edge. */
const pin = picture(192, 240, `<circle cx="96" cy="92" r="44" fill="${white}"/>`, place(filled(shape('map-pin', 'fill'), theme('danger')), 96, 120, 272))

const own = picture(256, 256, `<circle cx="128" cy="128" r="128" fill="${accent}" opacity=".2"/>
  <circle cx="128" cy="128" r="64" fill="${accent}" stroke="${white}" stroke-width="22"/>`)

/** Each with its width on the map in px. The app's code gives the same width beside the picture's path: change both. */
export const markerPictures = [
  ['cusPosition', pin, 24],
  ['own', own, 28],
  ['blank', picture(256, 256), 1],
  ['start', disc(theme('success'), 'person-simple-walk'), 32],
  ['end', disc(theme('danger'), 'flag'), 32],
]

export const mapPictures = {
  position: glyph('crosshair', accent),
  arrowLeft: glyph('caret-left', theme('text-secondary')),
  arrowRight: glyph('caret-right', theme('text-secondary')),
  playback: glyph('play-circle', white, 'fill'),
  trip: glyph('path', accent),
}

/** Shown to the employee with the highest commission. */
export const medalPicture = picture(256, 256, twoTone('medal', { line: '#F5A524', tint: '#FFE3A8', weight: 'regular' }))

/** Above the reason why a sign-in was refused. */
export const signFailurePicture = picture(256, 256, twoTone('map-pin-area', { line: theme('warning'), tint: '#FFE3A8', weight: 'light' }))
