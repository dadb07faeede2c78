import type { BillKey } from './bill'
import type { MoneyFilter, MoneyPage } from './moneyModel'
import type { PageQuery } from '@/common/utils/request'
import { request } from '@/common/utils/request'

/** The calls that receipts and advance receipts have alike, each under its own path. */
export function moneyRequests<Bill, Row = Bill>(path: string) {
  const post = <Answer>(call: string, data: object) => request<Answer>({ url: `${path}/${call}`, method: 'POST', data })
  const ignoring = (ignoreError: boolean) => ignoreError ? '&ignoreError=true' : ''

  return {
    getByid: (query: { id: string }) => request<Bill | null>({ url: `${path}/detail/byid`, data: query }),
    /** A new bill with its id and defaults. It is stored only when it is saved. */
    create: () => post<Bill>('create', {}),
    copy: (bill: BillKey) => post<Bill>('copy', bill),
    save: (bill: Bill & object, ignoreError = false, tradeActionKind = 20) =>
      post<Bill | null>(`save?tradeActionKind=${tradeActionKind}${ignoring(ignoreError)}`, bill),
    getList: (query: PageQuery<MoneyFilter>) => post<MoneyPage<Row>>('list/page', query),
    doAction: (bills: BillKey[], { subUrl }: { subUrl: string }, ignoreError = false) => post(`${subUrl.slice(1)}?issync=1${ignoring(ignoreError)}`, bills),
  }
}
