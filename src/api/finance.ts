import type { RecordFilter } from './lists'
import type { Page, PageQuery } from '@/common/utils/request'
import { request } from '@/common/utils/request'

export interface FundAccount {
  id: string
  code: string
  name: string
  isStop: boolean
  /** 0 cash, 1 bank. */
  acctType: number
  /** Customers can pay into it online. */
  acctAttr: boolean
}

export interface FundAccountFilter extends RecordFilter {
  acctTypes?: number[]
  /** With the accounts of online payment. */
  isQueryVirtualAcct?: boolean
}

export interface IncomeExpenditureItem {
  id: string
  /** -1 at the top. */
  parentId: string | number
  code: string
  name: string
}

interface IncomeExpenditureFilter {
  fullName?: string
  /** "4" for expenses. */
  expenditureTypes?: string[]
  isNotViewMainBusinessCostExpense?: boolean
}

export function getFundAccount(query: PageQuery<FundAccountFilter>) {
  return request<Page<FundAccount>>({ url: 'finance/fund/account/listPage', method: 'POST', data: query })
}

export function getIncomeExpenditureList(query: PageQuery<IncomeExpenditureFilter>) {
  return request<Page<IncomeExpenditureItem>>({ url: 'finance/income/expenditure/listPage', method: 'POST', data: query })
}
