import { goBack, levelsTo, levelsToFirst } from '@/common/utils/navigation'
import { usePageBack } from '../usePageBack'
import { useWayOut } from '../useWayOut'

/** The way out of an info page, past any other info pages below it: to the nearest list page of that route, or else to the first page. */
export function useBackToList(route: string): () => void {
  const { leave } = useWayOut()
  const levels = () => levelsTo(route) || levelsToFirst()
  const back = () => leave(() => goBack(levels()))

  usePageBack(back, levels)
  return back
}
