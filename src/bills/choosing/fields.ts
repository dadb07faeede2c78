import type { InjectionKey } from 'vue'
import type { LineTypes } from '../lines/rules'
import type { Allowed } from './choice'
import type { GoodsSetup } from './goodsSetup'
import type { Entries } from './useEntries'
import { inject, provide } from 'vue'

/** What the rows of the goods, and the fields in them, have in common. */
interface Fields {
  entries: Entries
  types: LineTypes
  allows: Allowed
  setup: GoodsSetup
}

const FIELDS: InjectionKey<Fields> = Symbol('fields for quantities')

/** Called by the page that shows the rows. When something in `page` changes, the rows change with it. */
export const provideFields = (page: Fields) => provide(FIELDS, page)

export const useFields = () => inject(FIELDS)!
