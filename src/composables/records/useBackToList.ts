import { goBack } from '@/common/utils/navigation'
import { usePageBack } from '../usePageBack'
import { useWayOut } from '../useWayOut'

/** The way out of an info page that may lie above older ones: to the last list of that route, or else to the first page. */
export function useBackToList(route: string): () => void {
  const { leave } = useWayOut()

  function back() {
    const routes = getCurrentPages().map(page => page.route)
    leave(() => goBack(routes.length - 1 - Math.max(0, routes.lastIndexOf(route))))
  }

  usePageBack(back)
  return back
}
