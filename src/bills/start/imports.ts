import type { Component } from 'vue'
import type { BillCat } from '@/common/config/bills'
import { CATS } from '@/common/config/bills'
import { storage } from '@/common/utils/storage'

/** A kind of document that a new bill can be filled from. */
export interface ImportSource {
  text: string
  open: () => unknown
}

type Load = () => Promise<{ default: Component }>

const found = import.meta.glob<{ default: Component }>('../kinds/*/import-menu.vue')

/** The library's `camelCase` has a pattern that Android's script engine refuses: with it in the build, the app doesn't start. */
function inCamelCase(code: string): string {
  return code.replace(/_(.)/g, (_, letter: string) => letter.toUpperCase())
}

/**
 * What a new bill can be filled from, a draft or an order say, by the id of its category. Such a
 * menu stands in the folder that is named like the category's code. It has an operation `open(party)`,
 * and emits `draftConfirm` once a draft has become the bill in progress. It is loaded when it is opened.
 */
export const importMenus: Record<number, Load | undefined> = Object.fromEntries(Object.values(CATS)
  .map(({ id, code }) => [id, found[`../kinds/${inCamelCase(code)}/import-menu.vue`]])
  .filter(([, load]) => load))

/** The key names sales: at first only they were begun like this. */
const BEGUN = '_sale_bill_cat_'

/** The type of the bill whose party is being chosen. */
export const begunCat = () => storage.get<BillCat>(BEGUN)
export const noteBegun = (cat: BillCat) => storage.set(BEGUN, cat)
