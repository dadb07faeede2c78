import { task } from './print.mjs'
import { solid } from './scenes.mjs'

const parcel = solid('package', { line: '#4A97EE', tint: '#CDE4FD', weight: 'thin' })

export const pickingPictures = {
  picking_select_all: task('check-circle', 'success', parcel),
  picking_assign_fail: task('warning-circle', 'warning', parcel),
}
