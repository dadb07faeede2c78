import registry from '@/pages.json'
import { fetchPage, whenIdle } from '@/platform/page-files'
import { isWeb } from '@/platform/system'
import { debounce } from './index'
import { isTabPage, topRoute } from './navigation'
import { hear } from './news'

/** Fetched first: once the network is gone, it is too late to fetch the message that says so. */
const DIALOGS = ['pages/message', 'pages/modal']
/** This folder is no area: it has the pages that all areas use, and the showcase. */
const SHARED = 'components'
/** Milliseconds in which a page that has just opened can ask for its own data first. */
const PAUSE = 1000

const routes = registry.pages.map(({ path }) => path)
const areaOf = (route = '') => route.split('/')[1]

let round = 0

/** One by one, so that the network stays free for what the user waits for. */
async function fetchNeighbours(): Promise<void> {
  const current = ++round
  const area = areaOf(topRoute())
  const ofArea = area === SHARED ? [] : routes.filter(route => areaOf(route) === area)
  for (const route of [...DIALOGS, ...routes.filter(route => isTabPage(route)), ...ofArea]) {
    if (current !== round || !await fetchPage(route))
      return
  }
}

/** In a browser, the tabs and the area that the user works in open also when the network is gone. */
export function fetchPagesAhead(): void {
  if (!isWeb())
    return
  whenIdle(() => DIALOGS.forEach(fetchPage))
  // The development server would compile them all.
  if (import.meta.env.DEV)
    return
  const soon = debounce(() => whenIdle(fetchNeighbours), PAUSE)
  hear('onPageShow', soon)
  soon()
}
