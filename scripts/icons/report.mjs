import { picture } from './shapes.mjs'

/** Drawn as strokes, so that no font is needed. */
const DIGITS = [
  'M110 130l22-16v84',
  'M104 136c2-30 48-30 48 0c0 20-48 42-48 60h50',
  'M104 128c10-24 46-16 46 6c0 14-12 20-24 20c14 0 27 8 27 23c0 24-40 30-51 6',
]

const METALS = [['#F5A524', '#FFD76E'], ['#93A3BC', '#D5DEEB'], ['#C97B45', '#F0BE96']]

/** For the first three places. */
export const medalPictures = METALS.map(([dark, light], place) => picture(
  256,
  256,
  `<path d="M56 8h52l20 44l20-44h52l-44 88h-56z" fill="${light}"/>`,
  `<circle cx="128" cy="156" r="88" fill="${dark}" stroke="${light}" stroke-width="14"/>`,
  `<path d="${DIGITS[place]}" fill="none" stroke="#FFFFFF" stroke-width="18" stroke-linecap="round" stroke-linejoin="round"/>`,
))
