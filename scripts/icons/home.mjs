import { functionPicture } from './pictures.mjs'
import { solid } from './scenes.mjs'
import { filled, picture, place, shape, twoTone } from './shapes.mjs'
import { theme } from './theme.mjs'

const white = theme('card')
const accent = theme('accent')

const near = { line: accent, tint: '#CDE4FD', weight: 'thin' }
const warm = { line: '#F5A524', tint: '#FFE3A8', weight: 'light' }
const cool = { line: '#7C93E8', tint: '#D9E1FC', weight: 'light' }

const main = (name, x, y, size) => place(solid(name, near), x, y, size)
const inSky = (name, tones, x, y, size) => place(twoTone(name, tones), x, y, size)
const cloud = (x, y, size) => place(`<g opacity=".7">${filled(shape('cloud', 'fill'), white)}</g>`, x, y, size)

/** A picture for each greeting of the home tab, by the time of day. Its lower edge stands on the tab's first card. */
export const greetingPictures = Object.fromEntries(Object.entries({
  morning: [inSky('sun-horizon', warm, 168, 74, 96), cloud(64, 56, 56), main('storefront', 92, 123, 124)],
  forenoon: [inSky('sun', warm, 184, 52, 76), cloud(96, 46, 60), main('truck', 112, 118, 138)],
  noon: [inSky('sun', warm, 62, 56, 80), cloud(188, 52, 60), main('bowl-steam', 140, 120, 124)],
  afternoon: [inSky('cloud-sun', warm, 178, 56, 92), main('package', 98, 116, 122)],
  evening: [inSky('moon-stars', cool, 182, 56, 80), main('house-line', 100, 122, 128)],
}).map(([name, pieces]) => [name, picture(240, 168, ...pieces)]))

export const newsPicture = picture(256, 256, twoTone('megaphone-simple', { line: accent, tint: '#BFDFFF', weight: 'regular' }))

export const toDoPicture = functionPicture('fill/clipboard-text-fill.svg', accent)

/** Stands in for users without a photo. */
export const facePicture = picture(256, 256, `<path d="M0 0h256v256H0z" fill="#DCEBFD"/>`, `<circle cx="128" cy="104" r="46" fill="#8CC5FF"/>
  <path d="M36 256c0-56 40-88 92-88s92 32 92 88z" fill="#8CC5FF"/>`)
