// The icons and splash screens with which the app is packed, under the names that manifest.json gives.
import { logo, logoMark } from './pictures.mjs'
import { picture, place } from './shapes.mjs'
import { theme } from './theme.mjs'

const white = theme('card')

/** iOS rounds the corners itself, and refuses an icon with anything see-through. */
const squareLogo = picture(256, 256, `<path d="M0 0h256v256H0z" fill="${theme('accent')}"/>`, logoMark(white))

const ANDROID_ICONS = [72, 96, 144, 192]
const IOS_ICONS = [40, 58, 60, 80, 87, 120, 180, 1024]
const ANDROID_SPLASHES = [[480, 762], [720, 1242], [1080, 1882]]

/** Phones stretch it to their screens, so it is plain. */
function splash(width, height) {
  const mark = place(logoMark(theme('accent')), width / 2, height * 0.42, width * 0.4)
  return picture(width, height, `<path d="M0 0h${width}v${height}H0z" fill="${white}"/>`, mark)
}

/** Name, drawing and width of each. */
export const packagePictures = [
  ...ANDROID_ICONS.map(size => [`android-${size}`, logo, size]),
  ...IOS_ICONS.map(size => [`ios-${size}`, squareLogo, size]),
  ...ANDROID_SPLASHES.map(([width, height]) => [`splash-${width}`, splash(width, height), width]),
]
