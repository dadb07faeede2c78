import { drawing, filled, picture, place, shape, twoTone } from './shapes.mjs'
import { theme } from './theme.mjs'

const white = theme('card')
const accent = theme('accent')

/** The rounded tile that function pictures and the logo stand on. */
function tile(colour, ...contents) {
  return picture(256, 256, `<defs><linearGradient id="tile" x2="1" y2="1">
    <stop stop-color="${colour}" stop-opacity=".72"/><stop offset="1" stop-color="${colour}"/>
  </linearGradient></defs>
  <rect width="256" height="256" rx="64" fill="${white}"/><rect width="256" height="256" rx="64" fill="url(#tile)"/>`, ...contents)
}

export function functionPicture(file, colour, adds) {
  const plus = `<circle cx="208" cy="208" r="36" fill="${white}"/>
    <path d="M208 188v40M188 208h40" stroke="${colour}" stroke-width="12" stroke-linecap="round"/>`
  return tile(colour, place(filled(drawing(file), white), 128, 128, 144), adds ? plus : '')
}

/** The module that tells the app which function pictures it has. */
export function functionNames(functions) {
  const names = functions.map(([file]) => `  '${file}',\n`).sort()
  return `// Written by \`npm run icons\` from scripts/icons/functions.tsv.\n\n/** The pictures in static/img/app, by which the server's menu names them. */\nexport const FUNCTION_PICTURES = new Set([\n${names.join('')}])\n`
}

export const tabPictures = Object.fromEntries(
  Object.entries({ home: 'house-simple', apps: 'squares-four', mine: 'user-circle' }).flatMap(([tab, name]) => [
    [tab, picture(256, 256, filled(shape(name, 'regular'), theme('text-secondary')))],
    [`${tab}_active`, picture(256, 256, filled(shape(name, 'fill'), accent))],
  ]),
)

const menuShapes = {
  'about': 'info',
  'clean': 'broom',
  'company-info': 'buildings',
  'customer-service': 'headset',
  'font-size': 'text-aa',
  'location': 'map-pin-line',
  'mall-share': 'share-network',
  'pda': 'barcode',
  'print-record': 'clipboard-text',
  'print-set': 'printer',
  'qrcode': 'qr-code',
  'reset-password': 'lock-key',
  'setup': 'gear-six',
  'transfer-account': 'user-switch',
  'upgrade': 'arrow-circle-up',
}

export const menuPictures = Object.fromEntries(Object.entries(menuShapes).map(([name, source]) =>
  [name, picture(256, 256, twoTone(source, { line: theme('text-secondary'), tint: '#BFDFFF', weight: 'regular' }))]))

/** Beside the button that ends the choice of goods. */
export const cartPictures = {
  'cart': picture(256, 256, filled(shape('shopping-cart', 'fill'), accent)),
  'cart-empty': picture(256, 256, filled(shape('shopping-cart', 'regular'), theme('faint'))),
}

/** A circle with a gap, and a dot in the gap: goods on their way round. */
function orbit(colour, { radius, width, turn = 0 }) {
  const point = degrees => [Math.cos, Math.sin].map(axis => (128 + radius * axis(degrees * Math.PI / 180)).toFixed(2))
  const [x, y] = point(turn - 45)
  return `<path d="M${point(turn - 10).join(' ')}A${radius} ${radius} 0 1 1 ${point(turn - 80).join(' ')}"
      fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round"/>
    <circle cx="${x}" cy="${y}" r="${width * 0.7}" fill="${colour}"/>`
}

const cube = (colour, size) => place(filled(shape('cube', 'fill'), colour), 128, 128, size)

export const logoMark = colour => orbit(colour, { radius: 70, width: 21 }) + cube(colour, 84)

export const logo = tile(accent, logoMark(white))

/** The logo's mark, its orbit turning once. */
export const loadingFrames = Array.from({ length: 24 }, (_, frame) =>
  picture(256, 256, orbit(accent, { radius: 96, width: 18, turn: frame * 15 }), cube('#8CC5FF', 104)))
