import { logoMark } from './pictures.mjs'
import { solid } from './scenes.mjs'
import { body, filled, picture, place, shape } from './shapes.mjs'
import { theme } from './theme.mjs'

const white = theme('card')
const accent = theme('accent')

const front = { line: accent, tint: '#CDE4FD', weight: 'thin' }
const back = { line: '#5DA9F7', tint: '#D6E9FE', weight: 'thin' }

function gradient(id, ...stops) {
  return `<linearGradient id="${id}" x2="0" y2="1">${stops.map(([offset, colour]) =>
    `<stop offset="${offset}" stop-color="${colour}"/>`).join('')}</linearGradient>`
}

const cloud = (x, y, size) => place(`<g fill="${white}" opacity=".35">${body('cloud')}</g>`, x, y, size)

// Icons for the work that the app does stand on two circles around the truck.
const centre = { x: 195, y: 560 }
const inner = 160
const outer = 250

function orbit(radius, opacity) {
  return `<circle cx="${centre.x}" cy="${centre.y}" r="${radius}"
  fill="${white}" fill-opacity=".08" stroke="${white}" stroke-opacity="${opacity}" stroke-width="1.5"/>`
}

function onOrbit(radius, degrees) {
  const angle = degrees * Math.PI / 180
  return [centre.x + radius * Math.cos(angle), centre.y - radius * Math.sin(angle)].map(Math.round)
}

function dot(radius, degrees) {
  const [x, y] = onOrbit(radius, degrees)
  return `<circle cx="${x}" cy="${y}" r="3.5" fill="${white}" opacity=".9"/>`
}

function badge(name, radius, degrees, size) {
  const [x, y] = onOrbit(radius, degrees)
  return `<circle cx="${x}" cy="${y}" r="${size / 2}" fill="${white}"/>
    ${place(filled(shape(name, 'fill'), accent), x, y, size * 0.56)}`
}

const sky = [
  '<path d="M0 0h390v690H0z" fill="url(#sky)"/>',
  orbit(outer, 0.32),
  orbit(inner, 0.5),
  cloud(62, 226, 74),
  cloud(334, 240, 56),
  badge('receipt', outer, 127, 42),
  dot(outer, 112),
  badge('package', outer, 95, 52),
  dot(outer, 76),
  badge('chart-bar', outer, 57, 42),
  badge('shopping-cart', inner, 128, 46),
  dot(inner, 95),
  badge('hand-coins', inner, 62, 46),
]

const land = [
  '<path d="M0 518C60 458 130 458 196 502S320 448 390 490V690H0Z" fill="url(#hills)"/>',
  '<path d="M0 570C90 528 160 538 236 560S350 554 390 538V690H0Z" fill="url(#fields)"/>',
  place(solid('warehouse', back), 74, 554, 128),
  place(solid('storefront', back), 322, 548, 110),
  place(solid('tree-evergreen', back), 262, 560, 70),
  place(solid('map-pin', front), 322, 472, 50),
]

const road = [
  `<path d="M0 590h390v40H0z" fill="${white}" opacity=".85"/>`,
  '<path d="M-6 612h402" stroke="#A9D2FD" stroke-width="3" stroke-dasharray="18 14" stroke-linecap="round"/>',
  place(solid('truck', front) + place(logoMark(accent), 98, 104, 72), 190, 576, 140),
]

export const launchPicture = picture(390, 690, `<defs>
  ${gradient('sky', [0, accent], [0.5, '#5DAEFF'], [0.85, '#BFDFFF'])}
  ${gradient('hills', [0, '#8FC7FF'], [1, '#CFE6FF'])}
  ${gradient('fields', [0, '#B5D9FF'], [0.85, white])}
</defs>`, ...sky, ...land, ...road)
