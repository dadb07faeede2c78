import type { Cell } from '../../kit/xlsx'
import type { Paper, PaperSource } from '../../system/paper'
import type { Caller } from '../../system/session'
import { getBillCatById } from '../../../src/common/config/bills'
import { printTimesOf } from '../../bills/printTimes'
import { billTypes } from '../../bills/registry'
import { billsOf } from '../../bills/store'
import { rounded, sumOf } from '../../kit/amounts'
import { Refusal } from '../../kit/envelope'
import { added } from '../../system/catalog'

/** A bill as it is printed. Which fields it has depends on its type. */
type Printed = Record<string, unknown> & { id: string, billCatId: number, billDetail?: Record<string, unknown>[] }

const FACTS = {
  billNo: '单据编号',
  customerName: '客户',
  supplierName: '供应商',
  comegoName: '往来单位',
  warehouseName: '仓库',
  outWarehouseName: '调出仓库',
  inWarehouseName: '调入仓库',
  businessTime: '业务日期',
}
const AMOUNTS = { receivableAmount: '应收金额', payableAmount: '应付金额' }

const isFilled = (value: unknown) => value !== undefined && value !== null && value !== ''

function factsOf(bill: Printed, names: Record<string, string>, write: (value: unknown) => string = String): Paper['facts'] {
  return Object.entries(names).filter(([field]) => isFilled(bill[field])).map(([field, name]) => [name, write(bill[field])])
}

function tableOf(lines: Printed['billDetail'] = []): Cell[][] {
  const amountOf = ({ saleAmount, purchaseAmount }: typeof lines[number]) => saleAmount ?? purchaseAmount
  const counted = lines.map(({ name, unitQuantity, quantity, unitName }) => [String(name ?? ''), Number(unitQuantity ?? quantity ?? 0), String(unitName ?? '')])
  if (!lines.some(line => isFilled(amountOf(line))))
    return [['商品', '数量', '单位'], ...counted]
  const priced = lines.map((line, index) => [...counted[index], Number(line.unitPrice), Number(amountOf(line))])
  return [['商品', '数量', '单位', '单价', '金额'], ...priced, ['合计', '', '', '', rounded(sumOf(priced, row => row[4]))]]
}

export function paperOf(stored: object, printTimes = 0): Paper {
  const bill = stored as Printed
  return {
    title: getBillCatById(bill.billCatId)?.name ?? '单据',
    facts: [
      ...factsOf(bill, FACTS),
      ...factsOf(bill, AMOUNTS, amount => `￥${Number(amount).toFixed(2)}`),
      ...printTimes ? [['已打印', `${printTimes}次`] as [string, string]] : [],
    ],
    rows: tableOf(bill.billDetail),
  }
}

const storedBills: PaperSource = ({ tenant }, { ids }) =>
  [ids].flat().map(id => paperOf(billsOf(tenant).find(id), printTimesOf(tenant).get(String(id))))

/** Looks the path up instead of fetching it. It is the print path of a type of bill, or one that an area has added as `papers`. */
export function papersAt(path: unknown, caller: Caller, data: Record<string, unknown> = {}): Paper[] {
  const sources = new Map<unknown, PaperSource>([
    ...billTypes().filter(({ calls }) => calls.includes('print')).map(({ cat }) => [`${cat.baseUrl}/print/data`, storedBills] as const),
    ...added('papers').flatMap(Object.entries<PaperSource>),
  ])
  const papers = sources.get(path)?.(caller, data)
  if (!papers?.length)
    throw new Refusal('没有可打印的数据')
  return papers
}
