import type { SelectorPage, SelectorParams } from '@/composables/selector/params'
import { selectorUrl } from '@/composables/selector/params'

/** A choice on the way to the goods of a new bill: of its party, or of its warehouse. */
export interface Step {
  selector: SelectorPage
  /** The parameters of the selector page, without the page that follows it. */
  params: SelectorParams
}

function paramsOf([{ params }, ...others]: Step[], goods: string): SelectorParams {
  const [next] = others
  const leadsTo = next ? { destUrl: `/pages/components/${next.selector}/index`, destParams: paramsOf(others, goods) } : { destUrl: goods }
  return { ...params, ...leadsTo, destType: 'navigate' }
}

/** The page of the first choice. Each leads to the next one, and the last to the goods. */
export function firstPage(steps: Step[], goods: string): string {
  return steps.length ? selectorUrl(steps[0].selector, paramsOf(steps, goods)) : goods
}
