/** Reports write their figures as numbers or as texts, and leave out what they don't know. */
export type Figure = number | string | null | undefined

/** A row or the totals of a report, by column. Which columns there are depends on the report. */
export type Figures = Record<string, Figure>

export interface FeeTotalRow {
  incomeExpenditureCode: string
  incomeExpenditureName: string
  /** The names from the top of the tree down to the item, joined by "/". */
  incomeExpenditureFullName: string
  treeLevel: number | string
  expenditureAmount: Figure
  proportion: Figure
}

export interface FeeDetailRow {
  billId: string
  billNo: string
  billCatId: number | string
  billCatName?: string
  billTime: string
  expenditureAmount: Figure
  handledName?: string
  incomeExpenditureFullName?: string
}

export interface FeeTrendRow {
  countTimeSlot: string
  expenditureAmount: Figure
  incomeAmount: Figure
}

export interface OperatingProfitRow {
  /** 0 profit, 1 income, 2 expenses. */
  dataKinds: number | string
  /** 1 the total of its kind, 0 an item. */
  rowDataType: number | string
  incomeExpenditureName?: string
  currentAmount?: Figure
  currentRatio?: Figure
  /** The change since the period before; a text may end in "%". */
  changesInAmount?: Figure
  changesInRatio?: Figure
}

export interface CustomerBalances {
  receivableBalance?: Figure
  advanceReceiptsBalance?: Figure
  marketExpensesBalance?: Figure
}

export interface CustomerBalanceRow extends CustomerBalances {
  customerId: string
  customerCode: string
  customerName: string
  /** What the customer owes once his three balances are set against each other. */
  offsetReceivableBalance?: Figure
  isStop?: boolean
  isChainCustomers?: boolean
}

export interface OpenBillRow {
  id: string
  /** Id of the entry in the accounts. */
  recepayableId?: string
  billId: string
  billNo: string
  billCatId: number
  billCatName?: string
  billTime: string
  billAmount: Figure
  unsettledAmount: Figure
  /** The part of the unsettled amount that no other bill has locked. */
  ableAmount?: Figure
  lockAmount?: number
  /** The store, where the customer is a chain. */
  comegoId?: string
  comegoName?: string
  /** Below 0 once it is overdue. */
  residueAccountingPeriodDays?: Figure
}

export interface CustomerWarningRow {
  id: string
  customerName: string
  code: string
  /** The names of his tags, joined by commas. */
  tagIds?: string
  lastSaleTimeStr?: string
  lastSaleAmount?: Figure
  checkInTimeStr?: string
  checkInEmployeeName?: string
  notSaleDays?: Figure
  notVisitDays?: Figure
}

export interface WarningGroupRow {
  id: string
  groupByName: string
  groupByCount: Figure
  areaLevel?: number
}
