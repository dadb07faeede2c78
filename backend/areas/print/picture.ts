import type { Cell } from '../../kit/xlsx'
import type { Paper } from '../../system/paper'
import { escapeXml } from '../../kit/xlsx'

const WIDTH = 750
const LINE = 44
/** Where the columns behind the name end. */
const ENDS = [460, 520, 618, 718]
const FONTS = 'Noto Sans CJK SC, PingFang SC, Microsoft YaHei, sans-serif'
/** Characters of a goods name that fit its column. */
const NAME = 17

function text(x: number, y: number, value: Cell, style = ''): string {
  return `<text x="${x}" y="${y}" ${style}>${escapeXml(value)}</text>`
}

/** A long name takes as many lines as it needs. */
function tableRow([name, ...others]: Cell[], top: number): { height: number, drawn: string } {
  const parts = String(name).match(new RegExp(`.{1,${NAME}}`, 'gu')) ?? ['']
  const height = parts.length * 30 + LINE - 30
  const cells = [...parts.map((part, line) => text(32, top + 28 + line * 30, part)), ...others.map((other, column) => text(ENDS[column], top + 28, other, 'text-anchor="end"'))]
  return { height, drawn: `${cells.join('')}<path d="M32 ${top + height}h${WIDTH - 64}" stroke="#DEE4ED"/>` }
}

export function pictureOf({ title, facts, rows }: Paper): string {
  let bottom = 110 + facts.length * LINE
  const table = rows.map((row) => {
    const { height, drawn } = tableRow(row, bottom)
    bottom += height
    return drawn
  })
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${WIDTH}" height="${bottom + 40}" font-family="${FONTS}" font-size="22" fill="#182948">
    <rect width="100%" height="100%" fill="#FFF"/>${text(WIDTH / 2, 64, title, 'font-size="34" font-weight="bold" text-anchor="middle"')}
    ${facts.map(([name, value], line) => text(32, 120 + line * LINE, `${name}：${value}`)).join('')}${table.join('')}</svg>`
}

export async function toPng(svg: string) {
  // Loaded by the first picture: hardly anybody needs one.
  const { Resvg } = await import('@resvg/resvg-js')
  return new Uint8Array(new Resvg(svg).render().asPng())
}
