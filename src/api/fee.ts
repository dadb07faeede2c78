import type { BillKey } from './bill'
import type { FeeBill, MoneyFilter, MoneyPage } from './moneyModel'
import type { PageQuery } from '@/common/utils/request'
import { CATS } from '@/common/config/bills'
import { commonAction } from './bill'

/** `code` is that of the action, which goes along with every call. */
function call<Answer>(subUrl: string, code: number, data?: object, { method, ignoreError }: { method?: 'GET', ignoreError?: boolean } = {}) {
  return commonAction<Answer>(CATS.FEE_EXPENSE, { subUrl, code }, data, method, ignoreError)
}

export const feeApi = {
  create: () => call<FeeBill>('/create', 10),
  copy: (bill: BillKey) => call<FeeBill>('/copy', 13, bill),
  getByid: (query: { id: string }) => call<FeeBill | null>('/detail/byid', 40, query, { method: 'GET' }),
  getList: (query: PageQuery<MoneyFilter>) => call<MoneyPage<FeeBill>>('/list/page', 41, query),
  save: (bill: FeeBill, ignoreError: boolean, tradeActionKind: number) => call<FeeBill | null>('/save', tradeActionKind, bill, { ignoreError }),
  /** Settles a stored bill, and lets it take effect. */
  savePayment: (bill: Pick<FeeBill, 'id' | 'reimburseAmount' | 'payments'>, ignoreError: boolean) => call('/save/payment', 42, bill, { ignoreError }),
  doAction: (bills: BillKey[], { subUrl, code }: { subUrl: string, code: number }, ignoreError = false) => call(subUrl, code, bills, { ignoreError }),
}
