import type { Page, Route } from '@playwright/test'
import type { Stored } from './fields'

/** What becomes of a request that saves a bill. */
export const FATES = {
  well: 'arrives',
  slow: 'arrives, and is answered after 3 s',
  hung: 'hangs until its connection dies, and never arrives',
  deaf: 'arrives, but its answer hangs until the connection dies',
  lost: 'never arrives',
  unheard: 'arrives, but its answer is lost',
  warned: 'is answered with a warning',
  refused: 'is refused',
}

export type Fate = keyof typeof FATES

const BUSINESS = /\/(?:api|prod-api)\//
const REFUSAL = { success: false, code: '500', message: '服务繁忙，请稍后再试', result: null }
const WARNING = { ...REFUSAL, message: '', result: [{ handleTitle: '负毛利', handleMsg: '低于成本价', isBlockEx: false }] }

const after = (seconds: number) => new Promise(resolve => setTimeout(resolve, seconds * 1000))

export class Network {
  /** The fates of the next requests, in order. Later ones arrive. */
  fates: Fate[] = []
  /** Whether the whole network goes down with a request or answer that is lost, until `up`. */
  goesDown = false
  /** Seconds until a hanging connection dies. */
  patience = 8
  /** How many connections hang just now. */
  hanging = 0
  private drop?: (route: Route) => Promise<void>

  constructor(private page: Page, private tell: (fate: string, bill?: Stored) => void) {}

  /** `path` is that of the requests that save. */
  watch(path: string) {
    return this.page.route(`**/${path}?*`, route => this.carry(route))
  }

  async up() {
    if (this.drop)
      await this.page.unroute(BUSINESS, this.drop)
    this.drop = undefined
  }

  private async down() {
    this.tell('There is no network any more')
    this.drop = route => route.abort()
    await this.page.route(BUSINESS, this.drop)
  }

  private async carry(route: Route) {
    const request = route.request()
    const isWarned = /ignoreError=true/.test(request.url())
    const next = this.fates.shift() ?? 'well'
    const fate = next === 'warned' && isWarned ? 'well' : next
    this.tell(FATES[fate], request.postDataJSON())
    if (fate === 'refused' || fate === 'warned')
      return route.fulfill({ json: fate === 'refused' ? REFUSAL : WARNING })

    const response = ['hung', 'lost'].includes(fate) ? undefined : await route.fetch()
    const hangs = fate === 'hung' || fate === 'deaf'
    this.hanging += Number(hangs)
    await after(hangs ? this.patience : fate === 'slow' ? 3 : 0)
    this.hanging -= Number(hangs)
    if (fate === 'well' || fate === 'slow')
      return route.fulfill({ response })
    if (this.goesDown && ['lost', 'unheard'].includes(fate) && !this.drop)
      await this.down()
    await route.abort()
  }
}
