import type { Tenant } from '../system/tenants'
import type { OffsetRow } from '@/api/offsetBill'
import dayjs from 'dayjs'
import { rounded } from '../kit/amounts'
import { belongingTo, between, idOf, pick } from '../kit/make'
import { customerNamed, REGULAR_CUSTOMER } from '../master/customers'
import { otherCompaniesOf, REGULAR_SUPPLIER, supplierNamed } from '../master/suppliers'

/** What can pay a part of a bill, by the number that the app asks with. */
const kinds: Record<number, { prefix: string, billCatId: number, summaries: string[] }> = {
  1: { prefix: 'QS', billCatId: 25, summaries: ['代垫运费', '货损赔偿', ''] },
  2: { prefix: 'YF', billCatId: 18, summaries: ['采购货款', ''] },
  3: { prefix: 'QF', billCatId: 26, summaries: ['运费', '装卸费', ''] },
  4: { prefix: 'SC', billCatId: 33, summaries: ['堆头陈列费', '进店费', '节日促销费', ''] },
  5: { prefix: 'FL', billCatId: 32, summaries: ['季度返利', '年终返利', '促销补贴'] },
}

export const MARKET_EXPENSES = 4

export interface OpenItem extends OffsetRow {
  billCatId: number
}

const itemsOf = belongingTo<Tenant, Map<string, OpenItem[]>>(() => new Map())

function isRegular(tenant: Tenant, partyId: string): boolean {
  return [customerNamed(tenant, REGULAR_CUSTOMER), supplierNamed(tenant, REGULAR_SUPPLIER), otherCompaniesOf(tenant).rows[0]].some(({ id }) => id === partyId)
}

/** Some positive balances, a negative and an empty one; most parties have nothing open. */
function sampleItems(tenant: Tenant, partyId: string, kind: number): OpenItem[] {
  const { prefix, billCatId, summaries } = kinds[kind]
  const count = isRegular(tenant, partyId) ? 12 : pick([0, 0, 4, 7], 'open items', partyId, kind)
  return Array.from({ length: count }, (_, index) => {
    const names = ['open item', tenant.name, partyId, kind, index]
    const time = dayjs().subtract((count - index) * 9, 'day').format('YYYY-MM-DD 09:30:00')
    const balance = between(500, 12_000, ...names) / 100
    return {
      recepayableId: idOf(...names),
      billId: idOf('bill', ...names),
      billNo: `${prefix}${time.slice(0, 10).replaceAll('-', '')}${String(index + 1).padStart(4, '0')}`,
      billCatId,
      businessTime: time,
      lockAmount: index === 0 ? 20 : 0,
      offsetAbleAmount: index === 1 ? 0 : index === 2 ? rounded(-balance / 4) : balance,
      summary: pick(summaries, 'summary', ...names),
    }
  })
}

/** What was open for a customer, supplier or other company before any bill here made use of it, the oldest first. */
export function openingItems(tenant: Tenant, partyId: string, kind: number): OpenItem[] {
  const items = itemsOf(tenant)
  const key = `${partyId}/${kind}`
  if (!items.has(key))
    items.set(key, kinds[kind] ? sampleItems(tenant, partyId, kind) : [])
  return items.get(key)!
}

/** The orders in which an amount is spread: by date, negative balances first, positive ones first. */
const ranks: Record<string, (item: OffsetRow) => number> = {
  1: () => 0,
  2: ({ offsetAbleAmount }) => Math.sign(offsetAbleAmount),
  3: ({ offsetAbleAmount }) => -Math.sign(offsetAbleAmount),
}

/**
 * Spreads an amount over open items until nothing is left. A balance of the other sign is used up whole
 * and widens the gap for the items after it; those that none follow stay untouched. The rows keep their order.
 */
export function spread<Row extends OffsetRow>(rows: Row[], amount: number, order: string): (Row & { offsetAmount: number })[] {
  const rank = ranks[order] ?? ranks[1]
  const queue = [...rows].sort((a, b) => rank(a) - rank(b))
  while (queue.length && Math.sign(queue.at(-1)!.offsetAbleAmount) !== Math.sign(amount))
    queue.pop()
  const shares = new Map<Row, number>()
  let left = amount
  for (const row of queue) {
    const balance = row.offsetAbleAmount
    const isEnough = Math.sign(balance) === Math.sign(left) && Math.abs(balance) >= Math.abs(left)
    const share = isEnough ? left : balance
    shares.set(row, share)
    left = rounded(left - share)
    if (!left)
      break
  }
  return rows.map(row => ({ ...row, offsetAmount: shares.get(row) ?? 0 }))
}
