import type { HistoryFilter, PurchaseHistoryLine, SaleHistoryLine } from '@/api/historyPrice'
import type { Page, PageQuery } from '@/common/utils/request'
import type { SelectorOption } from '@/components/public/pub-selector/choice'
import { getPurchaseHistoryList, getSaleHistoryList, getSaleTypeList } from '@/api/historyPrice'
import { readJson } from '@/common/utils/json'

/** What the page is opened with: goods, and the party of a sale or of a purchase. */
export interface HistoryParams {
  type?: string
  goodsId?: string
  goodsName?: string
  customerId?: string
  customerName?: string
  supplierId?: string
  supplierName?: string
}

/** A line of an earlier bill. */
export type EarlierPrice = Omit<SaleHistoryLine, `saleSpecial${string}`> & {
  /** Under which kind of sale or purchase the goods went. */
  kind: string
  kindColor?: string
}

/** What differs between the prices of sales to a customer and of purchases from a supplier. */
interface PriceHistory {
  party: string
  partyName?: string
  /** Above the price and the amount. */
  headings: [string, string]
  loadKinds: () => Promise<SelectorOption[]>
  load: (query: PageQuery<HistoryFilter>, kind?: string) => Promise<Page<EarlierPrice>>
}

const NORMAL = 'var(--accent)'

const RECORD_TYPES = [
  { id: '0', name: '正常', color: NORMAL },
  { id: '1', name: '赠送', color: 'var(--warning)' },
  { id: '2', name: '抵返利', color: '#9073FF' },
]

function saleRow(line: SaleHistoryLine): EarlierPrice {
  const icon = readJson<{ color?: string }>(line.saleSpecialIconPath)
  return { ...line, kind: line.saleSpecialName, kindColor: icon?.color || NORMAL }
}

function purchaseRow(line: PurchaseHistoryLine): EarlierPrice {
  const type = RECORD_TYPES.find(({ id }) => id === String(line.recordType))
  return { ...line, kind: line.recordTypeName, kindColor: type?.color }
}

function salesTo({ customerId = '', customerName }: HistoryParams): PriceHistory {
  return {
    party: '客户',
    partyName: customerName,
    headings: ['开单单价', '开单金额'],
    async loadKinds() {
      const { records } = await getSaleTypeList({ data: { status: false }, page: { current: 1, size: 999 } })
      return records.map(({ code, name }) => ({ id: code, name }))
    },
    async load({ data, page }, saleSpecialCode) {
      const found = await getSaleHistoryList({ data: { ...data, customerId, saleSpecialCode }, page })
      return { ...found, records: (found?.records ?? []).map(saleRow) }
    },
  }
}

function purchasesFrom({ supplierId = '', supplierName }: HistoryParams): PriceHistory {
  return {
    party: '供应商',
    partyName: supplierName,
    headings: ['单价', '金额'],
    loadKinds: async () => RECORD_TYPES,
    async load({ data, page }, recordType) {
      const found = await getPurchaseHistoryList({ data: { ...data, supplierId, recordType }, page })
      return { ...found, records: (found?.records ?? []).map(purchaseRow) }
    },
  }
}

export function historyOf(params: HistoryParams): PriceHistory {
  return (params.type ?? 'sale') === 'sale' ? salesTo(params) : purchasesFrom(params)
}
