import type { Versions } from './versions'
import { cloneDeep, get, set } from 'es-toolkit/compat'
import { beforeAll, expect, it, vi } from 'vitest'
import { CATS } from '@/common/config/bills'
import { contentOf } from '@/common/utils/content'
import { advances } from '@/pages/collection/advance'
import { transfers } from '@/pages/dispatch/constants'
import { fees } from '@/pages/fee/fee'
import { counts } from '@/pages/inventoryCheck/constants'
import { profitLosses } from '@/pages/inventoryProfitLoss/constants'
import { receipts } from '@/pages/receipt/receipt'
import { createApp } from '../../../backend/app'
import { Client } from '../../../backend/testing/client'
import { versionsOf as moneyVersionsOf } from '../kinds/money/versions'
import { purchase } from '../kinds/purchase/trade'
import { purchaseReturn } from '../kinds/purchaseReturn/trade'
import { sale } from '../kinds/sale/trade'
import { saleOrder } from '../kinds/saleOrder/trade'
import { saleReturn } from '../kinds/saleReturn/trade'
import { versionsOf } from '../trade/versions'
import { STATES } from './actions'
import { isSameBill } from './versions'

vi.mock('@dcloudio/uni-app', async () => (await import('../../../tests/support/page-hooks')).pageHooks)

interface Stored { id: string, billState: number }
interface Row { id: string, billId?: string, billCatId: number, billState: number }

const KINDS = [
  ...[sale, saleReturn, saleOrder, purchase, purchaseReturn].map(versionsOf),
  ...[receipts, advances, fees].map(type => moneyVersionsOf(type as typeof receipts)),
  transfers,
  counts,
  profitLosses,
] as unknown as Versions<Stored>[]

let client: Client
beforeAll(async () => {
  client = await new Client(createApp()).logIn('王建国')
}, 60_000)

/** The ways to all that it holds. One line is like the next. */
function partsOf(value: unknown, path: string[] = []): string[][] {
  const parts = typeof value === 'object' && value !== null ? Object.entries(Array.isArray(value) ? value.slice(0, 1) : value) : []
  return parts.flatMap(([name, field]) => [[...path, name], ...partsOf(field, [...path, name])])
}

function another(value: unknown): unknown {
  if (typeof value === 'object' && value !== null)
    return Array.isArray(value) ? [] : {}
  if (typeof value === 'boolean')
    return !value
  const isFigure = value !== '' && value !== null && Number.isFinite(Number(value))
  return typeof value === 'number' ? value + 1 : isFigure ? String(Number(value) + 1) : `${value ?? ''}7`
}

it.each(KINDS.map(versions => [`${versions.cat.name} (${versions.cat.code})`, versions] as const))('each change that a save would bring to the server is noticed: %s', async (_, versions) => {
  const { body, cat } = versions
  // Returns stand among the sales.
  const { baseUrl } = cat === CATS.SALE_RETURN ? CATS.SALE : cat
  const { records } = await client.get<{ records: Row[] }>(`${baseUrl}/list/page`, { data: { billCatIds: [String(cat.id)] }, page: { current: 1, size: 50 } })
  const open = records.filter(({ billState, billCatId }) => billState === STATES.SAVED.code && Number(billCatId ?? cat.id) === cat.id)
  const read = ({ id, billId = id }: Row) => client.get<Stored>(`${cat.baseUrl}/detail/byid?id=${billId}&isQueryGoodsAll=true`)
  const save = (bill: Stored) => client.ask(`${cat.baseUrl}/save?tradeActionKind=20&ignoreError=true`, { ...bill, ...body(bill) })
  expect(open.length).toBeGreaterThan(0)
  const missed = new Set<string>()
  for (const row of open.slice(0, 2)) {
    const stored = await read(row)
    expect(isSameBill(versions, stored, cloneDeep(stored))).toBe(true)
    for (const part of partsOf(stored)) {
      const typed = set(cloneDeep(stored), part, another(get(stored, part)))
      if (contentOf(body(typed)) === contentOf(body(stored)) || !isSameBill(versions, stored, typed))
        continue
      await save(typed)
      if (contentOf(get(await read(row), part)) === contentOf(get(typed, part)))
        missed.add(part.join('.'))
      await save(stored)
    }
  }
  expect([...missed]).toEqual([])
}, 60_000)
