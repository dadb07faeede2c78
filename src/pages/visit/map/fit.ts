import type { Point } from '@/platform/map/types'
import { fitView } from '@/platform/map/geometry'
import { systemInfo } from '@/platform/system'

/** What title bar and buttons take of the screen's height. */
const BARS = 160

/** The view of a page's map in which all the points are seen. */
export function fitPage(points: Point[]) {
  const { windowWidth, windowHeight } = systemInfo()
  return fitView(points, { width: windowWidth, height: windowHeight - BARS })
}
