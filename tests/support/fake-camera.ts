import { Buffer } from 'node:buffer'
import { mkdirSync, writeFileSync } from 'node:fs'
import { dirname } from 'node:path'

export { encode as qr } from '../../src/components/public/pub-qrcode/code'

/** Dark and light squares of a code, row by row. */
type Modules = boolean[][]

const WIDTH = 480
const HEIGHT = 360

const DIGITS = ['0001101', '0011001', '0010011', '0111101', '0100011', '0110001', '0101111', '0111011', '0110111', '0001011']
/** The first digit has no bars: its entry here marks with 1 which of the next six are drawn mirrored, with dark and light exchanged. */
const FIRST = ['000000', '001011', '001101', '001110', '010011', '011001', '011100', '010101', '010110', '011010']

const flip = (bars: string) => [...bars].map(bar => bar === '1' ? '0' : '1').join('')
const turn = (bars: string) => [...bars].reverse().join('')

/** The bars on a can of beer, say: 13 digits, the last a checksum. */
export function ean13(code: string): Modules {
  const [first, ...digits] = [...code].map(Number)
  const left = digits.slice(0, 6).map((digit, place) =>
    FIRST[first][place] === '0' ? DIGITS[digit] : turn(flip(DIGITS[digit])))
  const right = digits.slice(6).map(digit => flip(DIGITS[digit]))
  const bars = `101${left.join('')}01010${right.join('')}101`
  return Array.from({ length: 40 }, () => [...bars].map(bar => bar === '1'))
}

/** One picture of a film: brightness, then two planes of colour, which stay grey. */
function picture(modules: Modules): Buffer {
  const bytes = Buffer.alloc(WIDTH * HEIGHT * 1.5, 128)
  bytes.fill(235, 0, WIDTH * HEIGHT)
  const scale = Math.floor(Math.min(WIDTH / (modules[0].length + 16), HEIGHT / (modules.length + 16)))
  const left = Math.floor((WIDTH - modules[0].length * scale) / 2)
  const top = Math.floor((HEIGHT - modules.length * scale) / 2)
  modules.forEach((row, y) => row.forEach((isDark, x) => {
    for (let line = 0; line < (isDark ? scale : 0); line++) {
      const start = (top + y * scale + line) * WIDTH + left + x * scale
      bytes.fill(16, start, start + scale)
    }
  }))
  return bytes
}

/**
 * Writes a film for Chromium's fake camera (--use-fake-device-for-media-stream
 * --use-file-for-fake-video-capture=FILE). It shows each code for two seconds and begins again.
 */
export function filmCodes(file: string, codes: Modules[]): void {
  const frames = codes.map(picture).flatMap(frame => [frame, frame, frame, frame])
  mkdirSync(dirname(file), { recursive: true })
  writeFileSync(file, Buffer.concat([
    Buffer.from(`YUV4MPEG2 W${WIDTH} H${HEIGHT} F2:1 Ip A1:1 C420jpeg\n`),
    ...frames.flatMap(frame => [Buffer.from('FRAME\n'), frame]),
  ]))
}
