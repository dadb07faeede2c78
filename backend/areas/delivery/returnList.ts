import type { Context } from 'hono'
import type { PaperSource } from '../../system/paper'
import type { Report } from '../../system/reports'
import type { Session } from '../../system/session'
import type { Tenant } from '../../system/tenants'
import type { Figures } from './figures'
import type { Line } from '@/api/bill'
import type { ReturnRow } from '@/api/delivery'
import { imageOf } from '../../bills/lineView'
import { belongingTo } from '../../kit/make'
import { Records } from '../../kit/records'
import { goodsOf } from '../../master/goods'
import { allFigures, RETURN } from './figures'
import { tripOf } from './trip'

/** Why a line's goods are on the car when it comes back; nothing for those that have stayed with the customer. */
function reasonOf({ stop, billType }: Figures, { quantity, isReturn }: Line): string | undefined {
  const isTakenBack = billType === RETURN || Number(quantity) < 0
  if (stop.isOld)
    return undefined
  if (stop.isNotDelivered)
    return isTakenBack ? undefined : '未送'
  if (!isTakenBack)
    return undefined
  return isReturn ? '拒收' : '历史退货'
}

function rowsOf(c: Context<Session>, figures: Figures) {
  const { bill, billType } = figures
  const sign = billType === RETURN ? -1 : 1
  return bill.billDetail.filter(line => reasonOf(figures, line)).map(line => ({
    id: line.id,
    customerName: bill.customerName,
    address: bill.address,
    returnTypeName: reasonOf(figures, line),
    billNo: bill.billNo,
    billId: bill.id,
    billCatId: bill.billCatId,
    billDetailId: line.id,
    iconPath: JSON.stringify([imageOf(c, goodsOf(c.var.tenant).find(line.goodsId))]),
    goodsName: line.name,
    manufactureDate: line.manufactureDate,
    unitBarcode: line.barcode,
    goodsSpecs: line.goodsSpecs,
    unitPrice: line.unitPrice,
    unitQuantityName: `${Number(line.unitQuantity) * sign}${line.unitName}`,
    saleAmount: Number(line.saleAmount) * sign || 0,
  }))
}

/** The lists that were shown, by the id of the report's task: a print has the same rows. */
const shownLists = belongingTo<Tenant, Map<unknown, { billNo: string, rows: ReturnRow[] }>>(() => new Map())

export const returnList: Report = (c, { billId, keywords = '' }, taskId) => {
  const { tenant } = c.var
  const trip = tripOf(tenant, String(billId))
  const rows = allFigures(tenant, trip)
    .flatMap(figures => rowsOf(c, figures))
    .filter(row => [row.customerName, row.address, row.goodsName, row.unitBarcode].some(text => text?.includes(String(keywords))))
    .map(row => ({ ...row, taskId }))
  shownLists(tenant).set(taskId, { billNo: trip.billNo ?? '', rows })
  return new Records(rows)
}

export const returnListPaper: PaperSource = ({ tenant }, { taskId }) => {
  const list = shownLists(tenant).get(taskId)
  if (!list)
    return []
  const rows = list.rows.map(({ goodsName = '', returnTypeName = '', unitQuantityName = '', saleAmount = 0 }) => [goodsName, returnTypeName, unitQuantityName, saleAmount])
  return [{ title: '配送退货清单', facts: [['配送单号', list.billNo]], rows: [['商品', '类型', '数量', '金额'], ...rows] }]
}
