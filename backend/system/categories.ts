interface Category {
  /** As bills carry it in `billCatId`. */
  id: string
  code: string
  name: string
  parentId?: string
}

const groups: Record<string, [id: number, code: string, name: string][]> = {
  销售: [[1, 'sale_order', '销售订单'], [5, 'sale', '销售单'], [6, 'sale_return', '销售退货单'], [45, 'delivery', '配送单']],
  采购: [[18, 'purchase', '采购单'], [19, 'purchase_return', '采购退货单']],
  库存: [[16, 'dispatch', '调拨单'], [15, 'inventory', '盘点单'], [9, 'inventory_profit_loss', '盘点盈亏单']],
  资金: [[34, 'receipt', '收款单'], [2, 'advance_payment', '预收款'], [23, 'fee_expense', '费用报销单']],
}

/** The kinds of bills, under the groups in which they are offered. */
export const categories: Category[] = Object.entries(groups).flatMap(([group, bills]) => [
  { id: group, code: '', name: group },
  ...bills.map(([id, code, name]) => ({ id: String(id), code, name, parentId: group })),
])
