import type { BillKey } from './bill'
import type { FeeBill, MoneyFilter, MoneyPage } from './moneyModel'
import type { PageQuery } from '@/common/utils/request'
import { CATS } from '@/common/config/bills'
import { commonAction } from './bill'

/** `code` is that of the action, which goes along with every call. */
function call<Answer>(subUrl: string, code: number, data?: object, method?: 'GET') {
  return commonAction<Answer>(CATS.FEE_EXPENSE, { subUrl, code }, data, method)
}

export const feeApi = {
  create: () => call<FeeBill>('/create', 10),
  copy: (bill: BillKey) => call<FeeBill>('/copy', 13, bill),
  getByid: (query: { id: string }) => call<FeeBill | null>('/detail/byid', 40, query, 'GET'),
  getList: (query: PageQuery<MoneyFilter>) => call<MoneyPage<FeeBill>>('/list/page', 41, query),
  save: (bill: FeeBill, tradeActionKind: number) => call<FeeBill | null>('/save', tradeActionKind, bill),
  /** Settles a stored bill, and lets it take effect. */
  savePayment: (bill: Pick<FeeBill, 'id' | 'reimburseAmount' | 'payments'>) => call('/save/payment', 42, bill),
  active: (bills: BillKey[]) => call('/active', 42, bills),
  inactive: (bills: BillKey[]) => call('/inactive', 44, bills),
  cancel: (bills: BillKey[]) => call('/cancel', 35, bills),
  red: (bills: BillKey[]) => call('/red', 46, bills),
}
