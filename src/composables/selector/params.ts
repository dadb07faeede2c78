import { toPairParams } from '@/common/utils/index'
import { readJson } from '@/common/utils/json'
import { storage } from '@/common/utils/storage'

/** What a selector page lists, and what its opener gets back: the whole records of the list. */
export interface Choosable {
  id: string
  name: string
}

export type SelectorPage
  = | 'supplier'
    | 'customer'
    | 'good'
    | 'warehouse'
    | 'chainCustomer'
    | 'allCustomer'
    | 'otherDealingsUnits'

/** How a selector page is opened. */
export interface SelectorParams {
  /** Where the choice is stored for the opener, or for the next page. A choice found there is the current one. */
  storageKey?: string
  /** The current choice. */
  list?: Choosable[]
  multiple?: boolean
  /** Filters that stay in every request; they win over those that the user chooses. */
  defaultQueryParam?: Record<string, unknown>
  /** Also the records that lie outside the user's own rights. */
  hasAll?: boolean | number
  title?: string
  placeholder?: string

  /** Whether the user is asked `promptContent` before another record takes the place of the current one. */
  isPrompt?: boolean
  promptContent?: string
  /**
   * Exceptions when another record is chosen. "purchase": only a supplier who is bound to brands counts
   * as a change. "otherDealingsUnits": the user isn't asked about a unit that the bill's party brought in.
   */
  type?: string
  /** The bill's party, for the type "otherDealingsUnits". */
  comegoId?: string | number

  /** A single choice leads on to this page, in place of the selector or on top of it. */
  destUrl?: string
  destType?: 'redirect' | 'navigate'
  /** The next selector's parameters, or a plain value such as an id. */
  destParams?: SelectorParams | string | number
  /** What the next page calls them; "params" when left out. */
  destParamsName?: string
  /** Leads on at once when a choice is stored already. */
  toDest?: boolean
  /** The bill in progress, which loses its lines when its party changes. */
  goodsStorageKey?: string

  isShowAdd?: boolean
  isShowMore?: boolean
  /** For the page that adds a record: how many pages it goes back, and what else it gets. */
  backLevel?: number
  attachData?: Record<string, unknown>

  /** Goods that can become flavours of another. */
  isSubref?: boolean
  /** Goods that can go with another. */
  isRelated?: boolean
  /** Customers that could become stores of a chain. */
  isChainCustomer?: boolean
  /** Customers to look at, not to choose from. */
  isDisabled?: boolean
  /** Customers without their debts. */
  isShorthand?: boolean
  /** For dealing units: shows the button that shares costs among several. */
  showMulti?: boolean
}

export function selectorPage(selector: SelectorPage): string {
  return `/pages/components/${selector}/index`
}

/** The address of a selector page that leads on to another. The parameters are encoded here, once. */
export function selectorUrl(selector: SelectorPage, params: SelectorParams = {}): string {
  return `${selectorPage(selector)}?params=${encodeURIComponent(JSON.stringify(params))}`
}

/** The platform has decoded the text by the time the page reads it. */
export function readParams(text?: string): SelectorParams {
  return { isShowAdd: true, backLevel: 1, ...readJson<SelectorParams>(text) }
}

/** In a browser, a link can name any storage key. Only a list gives way to a choice: a bill in progress stays as it is. */
export function takesChoice(key = ''): boolean {
  return Array.isArray(storage.get(key) ?? [])
}

/**
 * The address of the page that a choice leads on to. `isClear` tells it whether the party has changed,
 * and `toDest` tells another selector whether to lead on at once with what is chosen there.
 */
export function destinationUrl(params: SelectorParams, isChanged: boolean, skip: boolean): string {
  const { destUrl, destParams, destParamsName } = params
  const url = `${destUrl}?isClear=${isChanged}`
  if (destParams === undefined || destParams === null)
    return url
  const value = typeof destParams === 'object' ? JSON.stringify({ ...destParams, toDest: skip }) : String(destParams)
  return `${url}&${destParamsName || 'params'}=${encodeURIComponent(value)}`
}

/** The page that adds a record. It stores the new one as the choice and goes back, or on, by itself. */
export function additionUrl(path: string, selector: string, params: SelectorParams): string {
  const { storageKey, destUrl, destType, destParams, destParamsName, backLevel, attachData } = params
  const attached = { storageKey, destType, destParams, destParamsName, ...attachData }
  return `${path}?${toPairParams({
    originUrl: selector,
    destUrl: encodeURIComponent(destUrl || selector),
    backLevel,
    attachData: encodeURIComponent(JSON.stringify(attached)),
  })}`
}
