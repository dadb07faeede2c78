import { filled, picture, place, shape, silhouette, twoTone } from './shapes.mjs'
import { theme } from './theme.mjs'

const white = theme('card')
const accent = theme('accent')

const near = { line: '#4A97EE', tint: '#CDE4FD', weight: 'thin' }
const far = { line: '#A9CBF0', tint: '#E3F0FE', weight: 'light' }

/** A shape in two tones on white, as an object that hides what stands behind it. */
export const solid = (name, tones) => filled(silhouette(name), white) + twoTone(name, tones)

/** The same with its openings left open, as under the handle of a basket. */
const pierced = (name, tones) => filled(shape(name, 'fill'), white) + twoTone(name, tones)

// The pieces of a picture for an empty page. Each takes a shape, its centre and its size.
const main = (name, x, y, size) => place(solid(name, near), x, y, size)
const open = (name, x, y, size) => place(pierced(name, near), x, y, size)
const behind = (name, x, y, size) => place(twoTone(name, far), x, y, size)
function mark(name, x, y, size) {
  return place(
    `<g fill="${white}" stroke="${white}" stroke-width="24" stroke-linejoin="round">${silhouette(name)}</g>${
      filled(shape(name, 'fill'), accent)}`,
    x,
    y,
    size,
  )
}

const ground = `<defs><linearGradient id="ground" x2="0" y2="1"><stop stop-color="#D9E9FB"/><stop offset="1" stop-color="#EFF6FE"/></linearGradient></defs>
  <path d="M22 128c-4-62 36-106 102-110 68-4 114 38 114 102 0 44-16 70-38 92H60C36 192 24 162 22 128Z" fill="url(#ground)"/>
  <path d="M14 212h228" stroke="#B4D1F1" stroke-width="4" stroke-linecap="round"/>
  <path d="M42 90h12M48 84v12" stroke="#9CC6F5" stroke-width="3" stroke-linecap="round"/>
  <circle cx="214" cy="108" r="4" fill="#B9D7F8"/>
  <circle cx="44" cy="140" r="5" fill="none" stroke="#B9D7F8" stroke-width="3"/>`

/** The pictures of empty pages, in the order of their codes. */
export const emptyPictures = [
  /* no data */ [behind('wind', 182, 68, 62), main('folder-open', 128, 150, 156)],
  /* no network */ [behind('cloud-slash', 94, 76, 80), main('plugs', 134, 136, 156)],
  /* page not found */ [behind('tree-evergreen', 56, 170, 92), behind('tree-evergreen', 206, 178, 76), main('signpost', 128, 140, 158)],
  /* no permission */ [behind('key', 200, 70, 58), open('lock-key', 128, 142, 156)],
  /* no goods */ [main('package', 128, 138, 160), mark('plus-circle', 186, 184, 56)],
  /* no bills */ [main('receipt', 124, 144, 158), main('pencil-simple', 188, 88, 72)],
  /* day of rest */ [behind('sun', 190, 68, 66), open('coffee', 128, 146, 160)],
  /* no visit plan */ [main('map-trifold', 128, 152, 160), main('map-pin', 128, 92, 88)],
  /* no favourite functions */ [main('squares-four', 128, 134, 172), mark('star', 184, 178, 72)],
  /* no to-do items */ [main('clipboard-text', 128, 138, 162), mark('check-circle', 184, 184, 56)],
  /* no print records */ [behind('clock', 192, 68, 58), main('printer', 128, 146, 160)],
  /* no cloud printers */ [behind('cloud', 176, 70, 104), main('printer', 124, 152, 146)],
  /* no messages */ [behind('chat-circle-dots', 196, 70, 58), main('bell-z', 128, 140, 160)],
  /* no picking tasks */ [behind('package', 200, 170, 92), open('basket', 114, 144, 158)],
  /* no answer */ [behind('cloud', 176, 70, 104), main('file-dashed', 124, 144, 150), mark('question', 184, 184, 56)],
  /* nothing under the filter */ [behind('receipt', 190, 76, 76), main('funnel', 122, 140, 156), mark('x-circle', 184, 184, 56)],
].map(pieces => picture(256, 256, ground, ...pieces))
