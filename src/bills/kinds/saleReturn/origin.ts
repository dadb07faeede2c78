import type { Bill } from '@/api/bill'
import { SALE_DATASOURCE_TYPE } from '../selling/constants'
import { originOf } from '../selling/origin'

const { PREPAID_SALE_IN, SALE_IN } = SALE_DATASOURCE_TYPE

/** Whether the return was made from sale bills, and so has their customer. */
export function isSaleIn({ dataSourceType }: Pick<Bill, 'dataSourceType'>): boolean {
  return Number(dataSourceType) === PREPAID_SALE_IN || Number(dataSourceType) === SALE_IN
}

/** The goods go back to an order that was paid before: no money changes hands. */
export function isSpecialFixedSale(bill: Bill): boolean {
  return originOf(bill).isSpecialFixedOrder
}
