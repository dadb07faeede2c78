import { beforeEach } from 'vitest'

type Hook = (query?: object) => unknown

const NAMES = ['onLoad', 'onReady', 'onShow', 'onHide', 'onUnload', 'onBackPress', 'onPullDownRefresh', 'onReachBottom'] as const
const hooks = new Map<string, Hook[]>()

/** Stands in for the framework: `vi.mock('@dcloudio/uni-app', async () => (await import('…/page-hooks')).pageHooks)`. */
export const pageHooks = Object.fromEntries(NAMES.map(name => [name, (hook: Hook) => hooks.set(name, [...hooks.get(name) ?? [], hook])]))

export function fire(name: typeof NAMES[number], query?: object) {
  return Promise.all((hooks.get(name) ?? []).map(hook => hook(query)))
}

beforeEach(() => hooks.clear())
