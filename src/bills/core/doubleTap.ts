import { throttle } from '@/common/utils/index'

/**
 * The buttons at the bottom of a bill's pages lie on top of each other: the second tap on one, within
 * so many milliseconds, must not reach the next. Whoever is just fast takes longer.
 */
export const DOUBLE_TAP = 300

/** For buttons that come up after some waiting: an impatient thumb may still be tapping on what was there before. */
export function dropLateTaps(): void {
  throttle(() => {})
}
