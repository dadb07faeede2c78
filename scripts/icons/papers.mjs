import { filled, picture, place, shape } from './shapes.mjs'
import { theme } from './theme.mjs'

const white = theme('card')
const accent = theme('accent')
const ink = '#A9CBF0'
const tint = '#E3F0FE'

const WIDTH = 480
const HEIGHT = 320

/** Lines of writing: where each begins, and how long it is. */
function writing(...lines) {
  return lines.map(([x, y, width, height = 10]) =>
    `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${height / 2}" fill="${ink}"/>`).join('')
}

const emblem = (name, x, y, size) => place(filled(shape(name, 'fill'), accent), x, y, size)

/** The corners of a camera's frame: the whole paper has to be in the picture. */
const corner = `<path d="M8 52V24A16 16 0 0 1 24 8h28" fill="none" stroke="${accent}" stroke-width="6" stroke-linecap="round"/>`
const frame = [[1, 1], [-1, 1], [1, -1], [-1, -1]].map(([x, y]) =>
  `<g transform="translate(${x > 0 ? 0 : WIDTH} ${y > 0 ? 0 : HEIGHT}) scale(${x} ${y})">${corner}</g>`).join('')

function paper(...contents) {
  return picture(WIDTH, HEIGHT, frame, `<rect x="36" y="36" width="408" height="248" rx="16" fill="${tint}"/>`, ...contents)
}

/** Drawn samples of the papers that a company uploads, its licence and an identity card, by file name. */
export const paperPictures = {
  'businessLicense': paper(
    `<rect x="56" y="56" width="368" height="208" rx="6" fill="${white}" stroke="${ink}" stroke-width="3"/>`,
    emblem('seal', 240, 88, 48),
    writing([180, 122, 120, 14], [84, 156, 130], [84, 182, 104], [84, 208, 130], [84, 234, 84], [250, 156, 130], [250, 182, 96]),
    `<circle cx="356" cy="222" r="28" fill="none" stroke="#FF9A9B" stroke-width="5"/>`,
    place(filled(shape('star', 'fill'), '#FF9A9B'), 356, 222, 32),
  ),
  'ID-FRONT': paper(
    writing([68, 76, 110], [68, 108, 70], [156, 108, 56], [68, 140, 140], [68, 172, 176], [68, 198, 120], [68, 240, 344, 14]),
    `<rect x="296" y="64" width="116" height="148" rx="8" fill="${white}"/>`,
    `<circle cx="354" cy="118" r="26" fill="${ink}"/><path d="M308 212c0-36 18-56 46-56s46 20 46 56Z" fill="${ink}"/>`,
  ),
  'ID-BACK': paper(
    emblem('seal', 112, 116, 92),
    writing([188, 92, 190, 14], [210, 126, 146, 18], [120, 206, 60], [204, 206, 150], [120, 238, 60], [204, 238, 190]),
  ),
}
