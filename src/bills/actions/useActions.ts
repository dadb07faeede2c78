import type { Bar, Button } from './button'
import type { Acting } from './useActing'
import { computed, proxyRefs } from 'vue'

/** Which buttons a bill has, as it stands now. */
export interface Offers<Page> {
  bar?: (page: Page) => Bar<Button<Page>>
  menu?: (page: Page) => Button<Page>[]
}

/** The bar and the menu of a page that shows a stored bill. There are none while `page` yields nothing. */
export function useActions<Page>(page: () => Page | undefined, offers: Offers<Page>) {
  function offered<Buttons>(rule: ((page: Page) => Buttons) | undefined, none: Buttons) {
    return computed(() => {
      const current = page()
      return current && rule ? rule(current) : none
    })
  }

  function tap(button: Button<Page>) {
    const current = page()
    const isEnding = (current as Partial<Acting> | undefined)?.isEnding?.()
    return current && !isEnding ? button.run(current) : undefined
  }

  return proxyRefs({ bar: offered(offers.bar, { sub: [] }), menu: offered(offers.menu, []), tap })
}
