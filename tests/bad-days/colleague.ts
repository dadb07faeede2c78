import type { Line } from '../../src/api/bill'
import type { BillCat } from '../../src/common/config/bills'
import type { Stored } from './fields'
import type { Kind } from './kinds'
import { SAVED } from '../../backend/bills/states'
import { idOf } from '../../backend/kit/make'
import { Client } from '../../backend/testing/client'
import { CATS } from '../../src/common/config/bills'
import { TENANT } from '../support/resent-stock'
import '../../backend/app'

/** Somebody else, who sees on the server what has become of the new bills of a kind. */
export class Colleague {
  private client: Client
  private before = new Set<string>()

  /** The type of bill whose requests list and approve these bills: for a sale return, that is the sale. */
  private calls: BillCat

  constructor(baseURL: string, private kind: Kind) {
    this.calls = kind.cat === CATS.SALE_RETURN ? CATS.SALE : kind.cat
    this.client = new Client({ request: (path, init) => fetch(baseURL + path, init) })
  }

  async logIn() {
    const { user } = this.kind
    await (user ? this.client.logIn(user, TENANT) : this.client.logIn('王建国'))
    this.before = new Set((await this.listed()).map(({ id }) => id))
  }

  async listed(): Promise<Stored[]> {
    const { records = [] } = await this.client.get<{ records?: Stored[] }>(`${this.calls.baseUrl}/list/page`, { data: {}, page: { current: 1, size: 500 } })
    // Not each list names its bills by `id`.
    return records.map(bill => ({ ...bill, id: bill.billId })).filter(({ id }) => !this.before.has(id))
  }

  async read(): Promise<Stored[]> {
    return Promise.all((await this.listed()).map(({ id }) => this.client.get<Stored>(`${this.kind.cat.baseUrl}/detail/byid?id=${id}`)))
  }

  /** For when the user begins another bill: answers the bills that he has made so far, and leaves them out from now on. */
  async turnFrom(): Promise<Stored[]> {
    const bills = await this.read()
    bills.forEach(({ id }) => this.before.add(id))
    return bills
  }

  /** The bill, if it can still be changed. */
  private async open(): Promise<Stored | undefined> {
    return (await this.read()).find(({ billState }) => Number(billState) === SAVED)
  }

  async isClosed(): Promise<boolean> {
    return (await this.listed()).length > 0 && !await this.open()
  }

  /** Answers whether it could be done, as `approve` does. */
  async remark(): Promise<boolean> {
    const bill = await this.open()
    if (bill)
      await this.client.get(`${this.kind.cat.baseUrl}/save?tradeActionKind=20&ignoreError=true`, { ...bill, remarks: '已核对' })
    return Boolean(bill)
  }

  /** Sells some of the goods on the bill, so that their stock changes. */
  async sell(): Promise<boolean> {
    const [line] = (await this.read())[0]?.billDetail ?? []
    if (!line || this.kind.user)
      return false
    const customerId = idOf('customer', '东桥食品批发', '阳光超市')
    const created = await this.client.get<Stored>('bill/sale/create', {})
    const goodsInfo = [{ id: created.id, goodsId: line.goodsId, warehouseId: created.warehouseId, unitType: 0, unitQuantity: 1 }]
    const billDetail = await this.client.get<Line[]>('bill/sale/goods/auto/complete', { billCatId: CATS.SALE.id, comegoId: customerId, goodsInfo })
    this.before.add(created.id)
    await this.client.get('bill/sale/save?tradeActionKind=42&ignoreError=true', { ...created, customerId, billDetail, receivableAmount: billDetail[0].saleAmount })
    return true
  }

  async approve(): Promise<boolean> {
    const { cat, effect } = this.kind
    const bill = effect && await this.open()
    if (!bill)
      return false
    await this.client.ask(`${this.calls.baseUrl}/${effect}?ignoreError=true`, [{ billId: bill.id, billNo: bill.billNo, billCatId: cat.id }])
    return this.isClosed()
  }
}
