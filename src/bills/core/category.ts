import type { BillCatDetail } from '@/api/common'
import { getBillDateTypeList, getBillStateList, getBillCatDetail as loadDetail } from '@/api/common'
import { getBillCatById } from '@/common/config/bills'
import { ACTIONS } from './actions'

/** The periods that list filters offer. */
export const dateRangeList = [
  { value: '10', label: '今日' },
  { value: '50', label: '昨天' },
  { value: '45', label: '本周' },
  { value: '46', label: '上周' },
  { value: '20', label: '本月' },
  { value: '40', label: '上月' },
  { value: '55', label: '近30天' },
  { value: '90', label: '不限' },
]

/** Gives `fallback` if a request fails whose answer a page can do without. The request layer has shown the failure. */
async function orElse<T>(answer: Promise<T | null | undefined>, fallback: T): Promise<T> {
  try {
    return await answer ?? fallback
  }
  catch (failure) {
    console.warn('bill category', failure)
    return fallback
  }
}

/** The dates of a bill that its list can be filtered by. */
export async function getDateTypeList(catId: number) {
  return (await orElse(getBillDateTypeList(catId), [])).map(({ itemValue, itemText }) => ({ value: itemValue, label: itemText }))
}

export async function getStateList(catId: number) {
  return (await orElse(getBillStateList(catId), [])).map(({ itemValue, itemText, isDefault }) => ({ id: itemValue, name: itemText, isDefault }))
}

export async function getBillCatDetail(catId: number): Promise<BillCatDetail> {
  const cat = getBillCatById(catId)
  return cat ? orElse(loadDetail(cat.code), {}) : {}
}

/** What the user may do on the list of that kind of bill. */
export async function getListPageOperBtn(catId: number) {
  const { tbList = [] } = await getBillCatDetail(catId)
  return { new: tbList.includes(ACTIONS.NEW.code) }
}

/** Whether the number of a bill may be typed. */
export async function getBillNoUpdate(catId: number): Promise<boolean> {
  return Boolean((await getBillCatDetail(catId)).billNoIsAllowEdit)
}
