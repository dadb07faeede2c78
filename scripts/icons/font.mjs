import { Buffer } from 'node:buffer'
import { Readable } from 'node:stream'
import svg2ttf from 'svg2ttf'
import { SVGIcons2SVGFontStream } from 'svgicons2svgfont'
import ttf2woff from 'ttf2woff'
import wawoff2 from 'wawoff2'
import { readShape } from './shapes.mjs'

/** The icon font in its three formats, by file extension. */
export async function iconFont(glyphs) {
  const ttf = Buffer.from(svg2ttf(await svgFont(glyphs), { ts: 0 }).buffer)
  return { ttf, woff: Buffer.from(ttf2woff(ttf)), woff2: Buffer.from(await wawoff2.compress(ttf)) }
}

async function svgFont(glyphs) {
  const font = new SVGIcons2SVGFontStream({ fontName: 'iconfont', fontHeight: 1024, descent: 128, normalize: true })
  for (const [name, code, file] of glyphs) {
    const glyph = Readable.from([readShape(file)])
    glyph.metadata = { name, unicode: [String.fromCodePoint(Number.parseInt(code, 16))] }
    font.write(glyph)
  }
  font.end()
  return (await font.toArray()).join('')
}

export function iconNames(glyphs) {
  const names = glyphs.map(([name]) => `'${name}'`).sort().join('\n    | ')
  return `// Written by \`npm run icons\` from scripts/icons/glyphs.tsv.\n\nexport type IconName\n  = | ${names}\n`
}

export function iconClasses(glyphs) {
  const classes = glyphs.map(([name, code]) => `.qor-icon-${name}::before { content: '\\${code}'; }\n`)
  return `// Written by \`npm run icons\` from scripts/icons/glyphs.tsv.\n\n${classes.join('')}`
}
