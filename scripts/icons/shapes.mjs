import { readFileSync } from 'node:fs'

const shapePackage = new URL('../../node_modules/@phosphor-icons/core/', import.meta.url)

export const licence = readFileSync(new URL('LICENSE', shapePackage))

/** The SVG file of a shape, as "regular/truck.svg". */
export const readShape = file => readFileSync(new URL(`assets/${file}`, shapePackage), 'utf8')

/** What the file draws, without its frame. Every shape fills a square of 256 units. */
export const drawing = file => readShape(file).replace(/^<svg[^>]*>|<\/svg>\s*$/g, '')

export const shape = (name, weight) => drawing(`${weight}/${name}${weight === 'regular' ? '' : `-${weight}`}.svg`)

export const filled = (content, colour) => `<g fill="${colour}">${content}</g>`

/** The areas that the outlines of a shape enclose: its second tone. */
export function body(name) {
  const areas = shape(name, 'duotone').match(/<[^>]*opacity="0.2"[^>]*>/g) ?? []
  return areas.join('').replaceAll(' opacity="0.2"', '')
}

/** A shape in two tones: its outline in one colour, its body in another. */
export function twoTone(name, { line, tint, weight }) {
  return filled(body(name), tint) + filled(shape(name, weight), line)
}

/** Everything inside a shape's outer edge, so that what stands behind doesn't show through. */
export function silhouette(name) {
  return shape(name, 'fill').replace(/ d="([^"]*)"/g, (_, path) => ` d="${outlines(path).join('"/><path d="')}"`)
}

/** The closed outlines of a path, each on its own: together, the inner ones would be holes. */
function outlines(path) {
  let [x, y] = [0, 0]
  return path.split(/(?<=z)(?=m)/i).map((outline) => {
    const [, command, dx, dy, rest] = outline.match(/^(m)(-?[\d.]+)(?:[ ,]|(?=-))(-?[\d.]+)(.*)/i)
    const relative = command === 'm';
    [x, y] = relative ? [x + Number(dx), y + Number(dy)] : [Number(dx), Number(dy)]
    return `M${x} ${y}${relative ? 'm0 0' : ''}${rest}`
  })
}

/** Sets a drawing of 256 units down with its centre at (x, y). */
export function place(content, x, y, size) {
  return `<g transform="translate(${x - size / 2} ${y - size / 2}) scale(${size / 256})">${content}</g>`
}

export function picture(width, height, ...contents) {
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}">${contents.join('')}</svg>`
}
