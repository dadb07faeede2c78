/** The work that waits for a user. */

interface ToDo {
  billCatId: number
  billCatName: string
  billStateName: string
  /** The states that the bill list opens with. */
  billStates: string
  /** The real back end sends some counts as text. */
  billCount: number | string
}

/** The bills that wait for somebody; the last category is one that the app doesn't count. */
export const toDos: ToDo[] = [
  { billCatId: 1, billCatName: '销售订单', billStateName: '已保存未生效', billStates: '0', billCount: 4 },
  { billCatId: 5, billCatName: '销售单', billStateName: '已保存未审核', billStates: '0', billCount: 7 },
  { billCatId: 5, billCatName: '销售单', billStateName: '已审核未生效', billStates: '6', billCount: '3' },
  { billCatId: 6, billCatName: '销售退货单', billStateName: '已保存未审核', billStates: '0', billCount: 1 },
  { billCatId: 18, billCatName: '采购单', billStateName: '已保存未生效', billStates: '0', billCount: 2 },
  { billCatId: 16, billCatName: '调拨单', billStateName: '已保存未生效', billStates: '0', billCount: 1 },
  { billCatId: 34, billCatName: '收款单', billStateName: '已保存未生效', billStates: '0', billCount: 5 },
  { billCatId: 231, billCatName: '市场活动回访', billStateName: '待回访', billStates: '20', billCount: 2 },
  { billCatId: 7, billCatName: '其它入库单', billStateName: '已保存未生效', billStates: '0', billCount: 6 },
]

export const openShorthandNotes = 3
