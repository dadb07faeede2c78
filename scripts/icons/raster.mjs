import { Buffer } from 'node:buffer'
import { crc32, deflateSync } from 'node:zlib'
import { Resvg } from '@resvg/resvg-js'
import { reduceColours } from './palette.mjs'

/** Draws an SVG; the answer's pixels are RGBA bytes. */
export function render(svg, width) {
  const image = new Resvg(svg, { fitTo: { mode: 'width', value: width } }).render()
  return { width: image.width, height: image.height, pixels: straightAlpha(image.pixels) }
}

/** The renderer answers colours multiplied by their opacity; PNG wants them as they are. */
function straightAlpha(pixels) {
  for (let i = 0; i < pixels.length; i += 4) {
    for (let channel = i; channel < i + 3; channel++)
      pixels[channel] = pixels[i + 3] && Math.min(255, Math.round(pixels[channel] * 255 / pixels[i + 3]))
  }
  return pixels
}

/** A PNG with a palette: a third of the size of a full-colour one, and no eye sees the difference. */
export function toPng(svg, width, colours = 256) {
  const image = render(svg, width)
  const { palette, indexes } = reduceColours(image.pixels, colours)
  const lines = Buffer.alloc((image.width + 1) * image.height)
  for (let y = 0; y < image.height; y++)
    lines.set(indexes.subarray(y * image.width, (y + 1) * image.width), y * (image.width + 1) + 1)

  const header = Buffer.alloc(13)
  header.writeUInt32BE(image.width, 0)
  header.writeUInt32BE(image.height, 4)
  header.set([8, 3, 0, 0, 0], 8)

  const opacities = palette.map(colour => colour[3])
  return Buffer.concat([
    Buffer.from('\x89PNG\r\n\x1A\n', 'latin1'),
    chunk('IHDR', header),
    chunk('PLTE', Buffer.from(palette.flatMap(colour => colour.slice(0, 3)))),
    ...opacities.every(opacity => opacity === 255) ? [] : [chunk('tRNS', Buffer.from(opacities))],
    chunk('IDAT', deflateSync(lines, { level: 9 })),
    chunk('IEND', Buffer.alloc(0)),
  ])
}

function chunk(type, data) {
  const content = Buffer.concat([Buffer.from(type, 'latin1'), data])
  const frame = Buffer.alloc(content.length + 8)
  frame.writeUInt32BE(data.length, 0)
  frame.set(content, 4)
  frame.writeUInt32BE(crc32(content), content.length + 4)
  return frame
}
