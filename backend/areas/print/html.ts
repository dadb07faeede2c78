import type { Paper } from '../../system/paper'
import { escapeXml } from '../../kit/xlsx'

const STYLE = `
  body { margin: 0 12px; color: #000; font: 13px/1.6 sans-serif }
  section { box-sizing: border-box; margin: 0 auto 12px; padding: 12px; background: #FFF }
  h1 { margin: 0 0 8px; font-size: 20px; text-align: center }
  table { width: 100%; margin-top: 8px; border-collapse: collapse }
  td + td { padding-left: 6px; text-align: right; white-space: nowrap }
  .receipt td { border-top: 1px dashed #999 }
  .sheet td { padding: 2px 4px; border: 1px solid #333 }
  .label { border: 2px solid #000; border-radius: 8px }`

export type Look = 'receipt' | 'sheet' | 'label'

function section({ title, facts, rows }: Paper, look: Look, width: number): string {
  const table = rows.map(row => `<tr>${row.map(cell => `<td>${escapeXml(cell)}</td>`).join('')}</tr>`)
  return `<section class="${look}" style="max-width: ${width}mm"><h1>${escapeXml(title)}</h1>
    ${facts.map(([name, value]) => `<div>${escapeXml(name)}：${escapeXml(value)}</div>`).join('')}
    <table>${table.join('')}</table></section>`
}

/** `width` is the paper's, in millimetres. */
export function htmlOf(papers: Paper[], look: Look, width: number): string {
  return `<!doctype html><html lang="zh-CN"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
    <title>${escapeXml(papers[0].title)}</title><style>${STYLE}</style><body>${papers.map(paper => section(paper, look, width)).join('')}</body></html>`
}
