import type { Paper } from '../../system/paper'
import iconv from 'iconv-lite'

const ESC = '\x1B'
const GS = '\x1D'

const encode = (text: string) => new Uint8Array(iconv.encode(text, 'gb18030'))

/** A Chinese character takes two columns. */
const widthOf = (text: string) => [...text].reduce((width, sign) => width + (sign > '\x7F' ? 2 : 1), 0)

/** A name must not carry commands to the printer. */
const plain = (text: unknown) => String(text).replace(/\p{Cc}/gu, ' ')

/** The text below the title, for paper that is `columns` columns wide. Each row's name has a line of its own, with the figures on the next. */
function receiptLines({ facts, rows }: Paper, columns: number): string[] {
  const rule = '-'.repeat(columns)
  const table = rows.flatMap(([name, ...figures]) => {
    const width = Math.floor(columns / Math.max(figures.length, 1))
    return [plain(name), figures.map(plain).map(figure => ' '.repeat(Math.max(width - widthOf(figure), 1)) + figure).join('')]
  })
  return [...facts.map(([name, value]) => plain(`${name}：${value}`)), rule, ...table, rule]
}

export function escPos(papers: Paper[], columns: number, copies: number) {
  const receipts = papers.map(paper => [
    `${ESC}@`,
    `${ESC}a\x01${GS}!\x11${plain(paper.title)}\n${GS}!\x00${ESC}a\x00`,
    receiptLines(paper, columns).join('\n'),
    `\n${ESC}d\x04${GS}V\x01`,
  ].join(''))
  return encode(receipts.join('').repeat(copies))
}

/** In dots. */
const LINE_HEIGHT = 32

export function cpcl(papers: Paper[], columns: number, copies: number) {
  const labels = papers.flatMap((paper) => {
    const lines = [plain(paper.title), ...receiptLines(paper, columns)]
    return [
      `! 0 200 200 ${(lines.length + 1) * LINE_HEIGHT} ${copies}`,
      'ENCODING GB18030',
      ...lines.map((line, index) => `TEXT 24 0 0 ${index * LINE_HEIGHT} ${line}`),
      'FORM',
      'PRINT',
    ]
  })
  return encode(labels.map(command => `${command}\r\n`).join(''))
}
