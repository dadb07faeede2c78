/** A kind of bill or master record, as the back end numbers it. */
export interface BillCat {
  readonly id: number
  readonly code: string
  readonly name: string
  /** Where the requests of this kind begin; empty for a kind without bills of its own. */
  readonly baseUrl: string
  readonly extra: { readonly reportCode: string } | null
}

function billCat(id: number, code: string, name: string, baseUrl = '', extra: BillCat['extra'] = null): BillCat {
  return Object.freeze({ id, code, name, baseUrl, extra })
}

/** The order counts: where kinds share an id, `getBillCatById` finds the first. The others are reached by their key alone. */
export const CATS = {
  SALE_ORDER: billCat(1, 'sale_order', '销售订单', '/bill/sale/order'),
  ADVANCE_PAYMENT: billCat(2, 'advance_payment', '预收款', '/bill/fin/advance/receipts'),
  QUOTATION: billCat(3, 'quotation', '报价单', '/bill/quotation'),
  PROMOTION: billCat(4, 'promotion', '促销单'),
  SALE: billCat(5, 'sale', '销售单', '/bill/sale'),
  SALE_RETURN: billCat(6, 'sale_return', '销售退货单', '/bill/sale/return'),
  OTHER_STOCK_IN: billCat(7, 'other_stock_in', '其它入库单', '/bill/other/entry'),
  OTHER_STOCK_OUT: billCat(8, 'other_stock_out', '其它出库单', '/bill/other/out'),
  INVENTORY_PROFIT_LOSS: billCat(9, 'inventory_profit_loss', '盘点盈亏单', '/bill/inventory/profit/loss'),
  BORROW_IN: billCat(10, 'borrow_in', '借进单', '/bill/borrow/in'),
  BORROW_IN_RETURN: billCat(11, 'borrow_in_return', '借进还出单', '/bill/borrow/in/return'),
  LENDING_OUT: billCat(12, 'lending_out', '借出单', '/bill/lending/out'),
  LENDING_OUT_RETURN: billCat(13, 'lending_out_return', '借出还回单', '/bill/lending/out/return'),
  ASSEMBLY: billCat(14, 'assembly', '拆装单', '/bill/dismounting'),
  INVENTORY: billCat(15, 'inventory', '盘点单', '/bill/inventory'),
  DISPATCH: billCat(16, 'dispatch', '调拨单', '/bill/dispatch'),
  PURCHASE_ORDER: billCat(17, 'purchase_order', '采购订单', '/bill/purchase/order'),
  PURCHASE: billCat(18, 'purchase', '采购单', '/bill/purchase'),
  PURCHASE_RETURN: billCat(19, 'purchase_return', '采购退货单', '/bill/purchase/return'),
  FUND_TRANSFER: billCat(20, 'fund_transfer', '资金转帐', '/bill/fin/funds/transfer'),
  FUND_ADJUST: billCat(21, 'fund_adjust', '资金调帐', '/bill/fin/funds/adjust'),
  OTHER_INCOME: billCat(22, 'other_income', '其它收入单', '/bill/fin/other/income'),
  FEE_EXPENSE: billCat(23, 'fee_expense', '费用报销单', '/bill/fee/expense'),
  ADVANCE_CHARGE: billCat(24, 'advance_charge', '预付款', '/bill/fin/advance/payment'),
  ACCOUNTS_RECEIPT_ADJUSTMENT: billCat(25, 'accounts_receipt_adjustment', '应收帐款调整'),
  ACCOUNTS_PAYMENT_ADJUSTMENT: billCat(26, 'accounts_payment_adjustment', '应付帐款调整'),
  FIXED_ASSETS_PURCHASE: billCat(27, 'fixed_assets_purchase', '固定资产购进', '/bill/fixed/assets/purchase'),
  FIXED_ASSETS_SALE: billCat(28, 'fixed_assets_sale', '固定资产变卖', '/bill/fixed/assets/sale'),
  DEPRECIATION_ACCRUAL: billCat(29, 'depreciation_accrual', '折旧计提表', '/bill/depreciation/accrual'),
  PAYROLL: billCat(30, 'payroll', '工资表', '/bill/payroll'),
  COST_ADJUSTMENT: billCat(31, 'cost_adjustment', '成本调整单', '/bill/cost/adjustment'),
  SUPPLIER_REBATE: billCat(32, 'supplier_rebate', '供应商返利单', '/bill/fin/supplier/rebate'),
  MARKET_EXPENSE: billCat(33, 'market_expense', '市场费用单', '/bill/fin/market/expenses'),
  RECEIPT: billCat(34, 'receipt', '收款单', '/bill/receipt'),
  PAYMENT: billCat(35, 'payment', '付款单', '/bill/payment'),
  CUSTOMER_STATEMENT: billCat(36, 'customer_statement', '应收对账单', '/bill/receipt/statement'),
  SUPPLIER_STATEMENT: billCat(37, 'supplier_statement', '应付对账单', '/bill/payment/statement'),
  ADVANCE_RECEIPT_ADJUST: billCat(38, 'advance_receipt_adjust', '预收调整单', '/bill/fin/advance/receipts/adjust'),
  RECEIPT_ADJUSTMENT: billCat(25, 'receipt_adjustment', '应收调整单', '/bill/receipt/adjustment'),
  PREPAYMENT_ADJUST: billCat(39, 'prepayment_adjust', '预付调整单', '/bill/fin/advance/payment/adjust'),
  PAYMENT_ADJUSTMENT: billCat(26, 'payment_adjustment', '应付调整单', '/bill/payment/adjustment'),
  BSD_GOODS_PRICETYPE: billCat(151, 'bsd_goods_pricetype', '成本价格'),
  BSD_WAREHOUSE_GOOD_LOCATION: billCat(152, 'bsd_warehouse_good_location', '仓库货位'),
  BSD_DELIVERY_CAR: billCat(153, 'bsd_delivery_car', '车辆管理'),
  BSD_CUSTOMER_DELIVERY_ROUTE: billCat(154, 'bsd_customer_delivery_route', '配送线路'),
  BSD_CUSTOMER_DELIVERY_ROUTE_NODE: billCat(155, 'bsd_customer_delivery_route_node', '配送线路客户'),
  BSD_CUSTOMER_VISIT_ROUTE: billCat(156, 'bsd_customer_visit_route', '拜访线路'),
  BSD_CUSTOMER_VISIT_ROUTE_NODE: billCat(157, 'bsd_customer_visit_route_node', '拜访线路客户'),
  BSD_GOODS_BRAND: billCat(158, 'bsd_goods_brand', '品牌信息'),
  BSD_GOODS_KINDS: billCat(159, 'bsd_goods_kinds', '商品分类'),
  BSD_SUPPLIER_KINDS: billCat(160, 'bsd_supplier_kinds', '供应商分类'),
  BSD_CUSTOMER_AREA: billCat(161, 'bsd_customer_area', '片区信息'),
  BSD_SUPPLIER: billCat(162, 'bsd_supplier', '供应商管理基础信息'),
  BSD_SUPPLIER_BRAND: billCat(163, 'bsd_supplier_brand', '供应商管理品牌关联'),
  BSD_CUSTOMER_MEMORANDUM: billCat(164, 'bsd_customer_memorandum', '客户管理：费用备忘录'),
  SYS_BUSI_USER_SETUP_DETAIL: billCat(165, 'sys_busi_user_setup_detail', '高级查询'),
  BSD_CUSTOMER: billCat(166, 'bsd_customer', '客户信息'),
  BSD_SALE_SPECIAL: billCat(167, 'bsd_sale_special', '销售类型'),
  BSD_OTHER_COMPANY: billCat(168, 'bsd_other_company', '其他往来单位：信息表'),
  BSD_WAREHOUSE: billCat(169, 'bsd_warehouse', '仓库信息'),
  BSD_OTHER_COMPANY_KINDS: billCat(170, 'bsd_other_company_kinds', '往来单位分类'),
  BSD_FINANCE_INCOME_EXPENDITURE: billCat(171, 'bsd_finance_income_expenditure', '收支项分类'),
  BSD_CUSTOMER_ADDRESS: billCat(172, 'bsd_customer_address', '客户管理：地址'),
  BSD_CUSTOMER_CONTACTER: billCat(173, 'bsd_customer_contacter', '客户管理：联系人'),
  BSD_CUSTOMER_LINKAGE: billCat(174, 'bsd_customer', '客户管理:连锁客户'),
  BSD_FINANCE_FUND_ACCOUNT: billCat(175, 'bsd_finance_fund_account', '账户信息'),
  BSD_DEPARTMENT: billCat(176, 'bsd_department', '部门信息'),
  BSD_EMPLOYEE: billCat(177, 'bsd_employee', '员工信息'),
  BSD_GOODS: billCat(178, 'bsd_goods', '商品'),
  BSD_LED_SUBJECT: billCat(179, 'bsd_led_subject', '会计科目'),
  BSD_SUPPLIER_MEMORANDUM: billCat(180, 'bsd_supplier_memorandum', '供应商管理：政策备忘录'),
  BSD_CUSTOMER_GOODS_CODE: billCat(181, 'bsd_customer_goods_code', '客户商品编码'),
  BSD_CUSTOMER_CHIAN: billCat(182, 'bsd_customer', '门店客户'),
  SYS_ROLE: billCat(183, 'sys_role', '角色'),
  ADJUST_BATCH: billCat(183, 'adjust_batch', '批次调整'),
  ORDER_PLACING: billCat(200, 'order_placing', '订货会', '/bill/order/placing'),
  STOCK_GOODS: billCat(98, 'stock_goods', '库存状况（商品）', '', { reportCode: 'report.stg.stock.10' }),
  STOCK_WAREHOUSE: billCat(99, 'stock_warehouse', '库存状况（仓库+商品）', '', { reportCode: 'report.stg.stock.20' }),
  DELIVERY: billCat(45, 'delivery', '配送单', '/bill/delivery'),
}

/** Ids come as numbers from the back end and as text from a page's query. */
export function getBillCatById(id?: number | string | null): BillCat | undefined {
  return Object.values(CATS).find(cat => String(cat.id) === String(id))
}

/** In a customer's accounts, a market expense has one of these category ids. */
const MARKET_EXPENSES = [CATS.MARKET_EXPENSE.id, 222]

export function isMarketExpense({ billCatId }: { billCatId?: number | string }): boolean {
  return MARKET_EXPENSES.includes(Number(billCatId))
}
