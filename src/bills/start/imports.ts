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

/** The `camelCase` of es-toolkit has a pattern that Android's script engine refuses: with it in the build, the app doesn't start. */
function inCamelCase(code: string): string {
  return code.replace(/_(.)/g, (_, letter: string) => letter.toUpperCase())
}

/**
 * The menus that offer what a new bill can be filled from, such as a parked bill or an order, by the id of the new
 * bill's category. Each is the `import-menu.vue` in the folder named like the category's code, and is loaded when it
 * is opened. It exposes `open(party)`, and emits `draftConfirm` once a parked bill has become the one in progress.
 */
export const importMenus: Record<number, Load | undefined> = Object.fromEntries(Object.values(CATS)
  .map(({ id, code }) => [id, found[`../kinds/${inCamelCase(code)}/import-menu.vue`]])
  .filter(([, load]) => load))

/** The key says "sale" because at first only sales were begun this way. */
const BEGUN = '_sale_bill_cat_'

/** The type of the bill whose party is being chosen. */
export const begunCat = () => storage.get<BillCat>(BEGUN)
export const noteBegun = (cat: BillCat) => storage.set(BEGUN, cat)
