export const COMMISSION_REPORTS = {
  SUMMARY: 'report.hr.emp.comm.employee.aggr',
  DETAIL: 'report.hr.emp.comm.employee.detail',
}

type Figure = number | string | null

/** What commission is paid on. */
export interface BaseFigures {
  saleAmount?: Figure
  saleSettleAmount?: Figure
  saleGrossProfitAmount?: Figure
  saleQuantity?: Figure
}

/** An employee's commission, his rank, and how far he is behind the first: in total, and for each of the `BaseFigures`. */
export interface CommissionSummary extends BaseFigures {
  employeeId: string
  employeeName: string
  commTotal?: Figure
  ranking?: Figure
  differAmount?: Figure
  commSaleAmount?: Figure
  amountRanking?: Figure
  amountDifferAmount?: Figure
  commSaleSettleAmount?: Figure
  settleAmountRanking?: Figure
  settleAmountDifferAmount?: Figure
  commSaleGrossProfitAmount?: Figure
  grossProfitAmountRanking?: Figure
  grossProfitAmountDifferAmount?: Figure
  commSaleQuantityAmount?: Figure
  quantityAmountRanking?: Figure
  quantityAmountDifferAmount?: Figure
}

export interface CommissionLine extends BaseFigures {
  schemaId: string
  schemaName: string
  /** 0: goods or a bill. 1: the total of a scheme. */
  rowDataType: number | string
  /** 1 sale amount, 2 gross profit, 3 quantity, 4 settled amount. */
  commBaseType?: number | string
  commBaseTypeName?: string
  commAmount?: Figure
  goodsName?: string
  billNo?: string
}
