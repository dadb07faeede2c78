import { solid } from './scenes.mjs'
import { filled, picture, place, shape } from './shapes.mjs'
import { theme } from './theme.mjs'

const printer = solid('printer', { line: '#4A97EE', tint: '#CDE4FD', weight: 'thin' })

const mark = (name, colour) => filled(shape(name, 'fill'), theme(colour))

/** A printer, or another `subject`, with a small mark that tells the state of its task. */
export function task(name, colour, subject = printer) {
  const ground = `<circle cx="196" cy="190" r="50" fill="${theme('card')}"/>`
  return picture(256, 256, place(subject, 118, 120, 216), ground, place(mark(name, colour), 196, 190, 108))
}

export const printPictures = {
  printer: picture(256, 256, printer),
  result_success: picture(256, 256, mark('check-circle', 'success')),
  result_fail: picture(256, 256, mark('x-circle', 'danger')),
  status_0: task('clock', 'warning'),
  status_1: task('check-circle', 'success'),
  status_2: task('x-circle', 'danger'),
  status_3: task('minus-circle', 'text-muted'),
}
