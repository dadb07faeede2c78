import qrcode from 'qrcode-generator'

function utf8(text: string): number[] {
  const units = encodeURIComponent(text).match(/%..|./g) ?? []
  return units.map(unit => unit.length > 1 ? Number.parseInt(unit.slice(1), 16) : unit.charCodeAt(0))
}

// By itself the library keeps one byte of each character.
qrcode.stringToBytes = utf8

interface Box {
  x: number
  y: number
  width: number
  height: number
}

/** The rows of a code for a text; true for its dark modules. A quarter of it may be covered or torn. */
export function encode(text: string): boolean[][] {
  const code = qrcode(0, 'Q')
  code.addData(text)
  code.make()
  const numbers = Array.from({ length: code.getModuleCount() }, (_, number) => number)
  return numbers.map(row => numbers.map(column => code.isDark(row, column)))
}

/**
 * Where the dark modules lie in a drawing, at least `margin` modules from its edges. All have the same
 * width, in whole pixels: scanners have trouble with modules of different widths.
 */
export function layOut(rows: boolean[][], width: number, height: number, margin = 1): Box[] {
  const size = Math.max(1, Math.floor(Math.min(width, height) / (rows.length + 2 * margin)))
  const start = (length: number) => Math.round((length - size * rows.length) / 2)
  const [left, top] = [start(width), start(height)]
  return rows.flatMap((row, y) => row.flatMap((isDark, x) =>
    isDark ? { x: left + x * size, y: top + y * size, width: size, height: size } : []))
}
