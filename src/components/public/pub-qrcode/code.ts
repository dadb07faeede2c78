import qrcode from 'qrcode-generator'

function utf8(text: string): number[] {
  const units = encodeURIComponent(text).match(/%..|./g) ?? []
  return units.map(unit => unit.length > 1 ? Number.parseInt(unit.slice(1), 16) : unit.charCodeAt(0))
}

// By itself the library keeps one byte of each character.
qrcode.stringToBytes = utf8

export interface Box {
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
 * Where the dark modules lie in a drawing, `margin` modules from its edges. Their corners are on
 * whole pixels: no hair lines between neighbours.
 */
export function layOut(rows: boolean[][], width: number, height: number, margin = 1): Box[] {
  const edge = (length: number, index: number) => Math.round(length * (index + margin) / (rows.length + 2 * margin))
  return rows.flatMap((row, y) => row.flatMap((isDark, x) => {
    const [left, top] = [edge(width, x), edge(height, y)]
    return isDark ? { x: left, y: top, width: edge(width, x + 1) - left, height: edge(height, y + 1) - top } : []
  }))
}
