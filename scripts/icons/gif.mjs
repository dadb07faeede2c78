import { Buffer } from 'node:buffer'
import { reduceColours } from './palette.mjs'
import { render } from './raster.mjs'

const bits = 4
const transparent = 0

const uint16 = (...values) => Buffer.from(values.flatMap(value => [value & 255, value >> 8]))

/** An endless animation of SVG frames on a transparent ground, each shown for a number of hundredths of a second. */
export function toGif(frames, width, hundredths) {
  const images = frames.map(frame => render(frame, width))
  const { height } = images[0]
  const { palette, indexes } = indexed(Buffer.concat(images.map(({ pixels }) => pixels)))
  const frameSize = width * height

  return Buffer.concat([
    Buffer.from('GIF89a', 'latin1'),
    uint16(width, height),
    Buffer.from([0xF0 | bits - 1, 0, 0]),
    Buffer.concat([Buffer.from(palette.flat())], 3 * 2 ** bits),
    Buffer.from('\x21\xFF\x0BNETSCAPE2.0\x03\x01\0\0\0', 'latin1'),
    ...frames.flatMap((_, frame) => [
      Buffer.from([0x21, 0xF9, 4, 0b1001]), // clear before the next frame; one colour is transparent
      uint16(hundredths),
      Buffer.from([transparent, 0, 0x2C]),
      uint16(0, 0, width, height),
      Buffer.from([0, bits]),
      ...blocks(compress(indexes.subarray(frame * frameSize, (frame + 1) * frameSize))),
    ]),
    Buffer.from([0x3B]),
  ])
}

/** A pixel is transparent or not at all: soft edges are mixed with white, the colour of the cards below. */
function indexed(pixels) {
  const opaque = pixels.map((value, i) => {
    const alpha = pixels[i | 3]
    return (i & 3) === 3 ? 255 : Math.round((value * alpha + 255 * (255 - alpha)) / 255)
  })
  const { palette, indexes } = reduceColours(opaque, 2 ** bits - 1)
  return {
    palette: [[255, 255, 255], ...palette.map(colour => colour.slice(0, 3))],
    indexes: indexes.map((index, i) => pixels[4 * i + 3] ? index + 1 : transparent),
  }
}

/** The format's LZW: codes grow by a bit whenever the table of known sequences outgrows them. */
function compress(indexes) {
  const restart = 2 ** bits
  const end = restart + 1
  const bytes = []
  let [pending, pendingBits] = [0, 0]
  let [known, next, codeBits] = [new Map(), end + 1, bits + 1]

  function write(code) {
    pending |= code << pendingBits
    pendingBits += codeBits
    for (; pendingBits >= 8; pendingBits -= 8) {
      bytes.push(pending & 255)
      pending >>>= 8
    }
  }

  write(restart)
  let sequence = indexes[0]
  for (const index of indexes.subarray(1)) {
    const longer = sequence << 8 | index
    if (known.has(longer)) {
      sequence = known.get(longer)
      continue
    }
    write(sequence)
    sequence = index
    if (next === 4096) {
      write(restart);
      [known, next, codeBits] = [new Map(), end + 1, bits + 1]
      continue
    }
    if (next === 2 ** codeBits)
      codeBits++
    known.set(longer, next++)
  }
  write(sequence)
  write(end)
  return Buffer.from([...bytes, pending])
}

function* blocks(data) {
  for (let start = 0; start < data.length; start += 255) {
    const block = data.subarray(start, start + 255)
    yield Buffer.from([block.length])
    yield block
  }
  yield Buffer.from([0])
}
