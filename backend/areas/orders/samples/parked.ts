import type { Context } from 'hono'
import type { StoredBill } from '../../../bills/billType'
import type { Session } from '../../../system/session'
import { CATS } from '../../../../src/common/config/bills'
import { underNewIds } from '../../../bills/copies'
import { newNumber } from '../../../bills/save'
import { DRAFT, SAVED } from '../../../bills/states'
import { billsOf, workedOut } from '../../../bills/store'
import { shownBill } from '../../../bills/view'
import { newId } from '../../../kit/make'

/** The only sample user who has parked bills. */
const PARKED_BY = '王建国'
const SOURCES = [25, 28, 29, 31, 55, 65]

/** A sale of each source, like one of the saved samples. */
export function parkedSales(c: Context<Session>): StoredBill[] {
  const { tenant, member } = c.var
  const saved = billsOf(tenant).rows.filter(({ billCatId, billState }) => billCatId === CATS.SALE.id && billState === SAVED)
  return (member.user.name === PARKED_BY ? SOURCES : []).flatMap((source) => {
    const model = saved.filter(({ dataSourceType }) => Number(dataSourceType) === source).at(-1)
    if (!model)
      return []
    const own = { id: newId(), billNo: newNumber(tenant, CATS.SALE.id), billState: DRAFT, billDetail: underNewIds(model.billDetail), billPayment: [] }
    return shownBill(c, workedOut(tenant, { ...model, ...own }))
  })
}
