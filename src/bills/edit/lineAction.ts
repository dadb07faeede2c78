import type { Line } from '@/api/bill'
import type { SwipeAction } from '@/components/public/swipe-rows/action'

/** A button that a swipe shows at the right end of a goods line. */
export interface LineAction extends SwipeAction {
  run: (line: Line) => unknown
}

export const LINE_LOOKS = {
  copy: { text: '复制', color: '#1A8BFF' },
  remove: { text: '删除', color: '#FF4D4F' },
}
