import type { SelectorParams } from '../selector/params'
import type { Address } from '../useListPage'
import { readJson } from '@/common/utils/json'
import { goBack, redirectTo } from '@/common/utils/navigation'
import { storage } from '@/common/utils/storage'
import { takesChoice } from '../selector/params'

type Attached = Pick<SelectorParams, 'storageKey' | 'destType' | 'destParams' | 'destParamsName'>

const attachedTo = (address: Address) => readJson<Attached>(address.attachData) ?? {}

/** A record that was added from a selector page becomes that page's choice. */
export function leaveAsChoice(address: Address, record: object): void {
  const { storageKey } = attachedTo(address)
  if (storageKey && takesChoice(storageKey))
    storage.set(storageKey, [record])
}

/**
 * Where a form leads that `additionUrl` has opened: on to the page that the selector would have
 * opened, or back by so many pages. `routes` are those of the page stack, the form's last.
 */
export function wayAfterAddition(address: Address, routes: (string | undefined)[]): string | number {
  const { destUrl, backLevel } = address
  const { destType, destParams, destParamsName } = attachedTo(address)
  if (destType === 'navigate' && destUrl) {
    if (destParams === undefined || destParams === null)
      return destUrl
    const value = typeof destParams === 'object' ? JSON.stringify(destParams) : String(destParams)
    return `${destUrl}?${destParamsName || 'params'}=${encodeURIComponent(value)}`
  }
  const place = destUrl ? routes.lastIndexOf(destUrl.replace(/^\//, '')) : -1
  return Number(backLevel) || (place < 0 ? 1 : routes.length - 1 - place)
}

export function leadBack(address: Address): Promise<void> {
  const way = wayAfterAddition(address, getCurrentPages().map(({ route }) => route))
  return typeof way === 'string' ? redirectTo(way) : goBack(way)
}
