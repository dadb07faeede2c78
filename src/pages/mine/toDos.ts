import type { UndoItem } from '@/api/common'
import type { MenuGroup } from '@/common/types'
import { CATS } from '@/common/config/bills'
import { UNDO_BILLCATIDS } from '@/common/config/constants'
import { RANGE } from '@/common/utils/dateRange'
import { functionGroups } from '@/common/utils/menu'

/** A page that to-do entries may lead to. */
interface KnownFunction {
  name: string
  path: string
}

/** The filter that makes a list show only one type of bill. Sale lists read `id`, purchase lists `value`. */
const CATEGORY_FILTERS: Record<string, object> = Object.fromEntries([
  ...[CATS.SALE, CATS.SALE_RETURN].map(({ id, name }) => [name, { text: name, id }]),
  ...[CATS.PURCHASE, CATS.PURCHASE_RETURN].map(({ id, name }) => [name, { text: name, value: id }]),
])

/** The menu's functions under their bare Chinese names, by which to-do entries call them. */
export function knownFunctions(menu?: MenuGroup[]): KnownFunction[] {
  return functionGroups(menu).flatMap(({ functions }) => functions).map(({ name, path }) => ({
    name: name.replace(/[^\u4E00-\u9FA5]/g, ''),
    path: path?.split('?')[0] ?? '',
  }))
}

/** What the user has to do and has a function for. */
export function relevantToDos(entries: UndoItem[], functions: KnownFunction[]): UndoItem[] {
  return entries.filter(({ billCatId, billCatName }) =>
    UNDO_BILLCATIDS.includes(Number(billCatId)) && functions.some(({ name }) => name === billCatName))
}

/** The list of the bills that an entry counts. */
export function toDoAddress({ billCatName, billStates }: UndoItem, functions: KnownFunction[]): string | undefined {
  const list = functions.find(({ name, path }) => name === billCatName && /\/(?:list|index)/.test(path))
  if (!list)
    return
  const filter = CATEGORY_FILTERS[billCatName]
  const category = filter ? `&billCatIds=${JSON.stringify([filter])}` : ''
  return `${list.path}?state=${billStates}&dateRangeKind=${RANGE.UNLIMITED}${category}`
}
