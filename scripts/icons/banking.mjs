import { facePicture } from './home.mjs'
import { solid } from './scenes.mjs'
import { filled, picture, place, shape, twoTone } from './shapes.mjs'
import { theme } from './theme.mjs'

const near = { line: '#4A97EE', tint: '#CDE4FD', weight: 'thin' }
const far = { line: '#A9CBF0', tint: '#E3F0FE', weight: 'light' }
const gold = { line: '#F5A524', tint: '#FFE3A8', weight: 'light' }

const ground = (width, height) => `<path d="M0 0h${width}v${height}H0z" fill="${theme('accent')}"/>`
const faint = content => `<g opacity=".16">${filled(content, theme('card'))}</g>`
const disc = (x, y, radius) => faint(`<circle cx="${x}" cy="${y}" r="${radius}"/>`)

/** Each with its width in pixels. The two backgrounds are empty on the left, where the app writes its text. */
export const bankingPictures = [
  ['ad/01', picture(366, 88, ground(366, 88), disc(310, 56, 72), place(solid('coins', gold), 316, 46, 64), place(faint(shape('trend-up', 'bold')), 226, 46, 52)), 732],
  ['banking/header', picture(366, 200, ground(366, 200), disc(350, 170, 120), place(faint(shape('bank', 'fill')), 300, 128, 116)), 732],
  ['banking/head', facePicture, 84],
  ['banking/maintenance', picture(256, 256, place(twoTone('gear', far), 188, 72, 104), place(solid('wrench', near), 116, 144, 176)), 336],
  ['banking/empty', picture(256, 256, place(twoTone('coin', far), 124, 44, 72), place(solid('piggy-bank', near), 128, 152, 196)), 336],
]
