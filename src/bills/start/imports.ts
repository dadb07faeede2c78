import type { Component } from 'vue'
import { CATS } from '@/common/config/bills'

/**
 * What a new bill can be filled from, a draft or an order say, by the id of its category. Such a
 * menu has an operation `open(party)`, and emits `draftConfirm` once a draft has become the bill in
 * progress. It is loaded when it is opened.
 */
export const importMenus: Record<number, (() => Promise<{ default: Component }>) | undefined> = {
  [CATS.SALE.id]: () => import('../kinds/sale/import-menu.vue'),
}
