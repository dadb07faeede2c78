import type { AdvanceReceipt } from '@/api/moneyModel'
import type { MoneyList } from '@/bills/kinds/money/list'
import { moneyQuestion } from '@/bills/kinds/money/list'
import { RANGE } from '@/common/utils/dateRange'
import { advances } from '../advance'

const { list, info, edit } = advances.routes

export const advanceList: MoneyList<AdvanceReceipt> = {
  type: advances,
  range: RANGE.THIS_WEEK,
  sorts: [
    { column: 'businessTime', text: '业务日期' },
    { column: 'customerName', text: '客户名称' },
    { column: 'billNo', text: '单据编号' },
  ],
  filterPage: { page: '/pages/collection/screen/screen', key: 'collectionScreen', event: 'collectionGetData' },
  question(filter) {
    const kinds = filter.chosen.isSaleBooking ?? []
    return { ...moneyQuestion(filter, 'amount'), isSaleBooking: kinds.length === 1 ? kinds[0].id === 'true' : undefined }
  },
  addPage: `/${edit}?originUrl=${list}`,
  pageOf: ({ id }) => `/${info}?id=${id}&strictMode=false`,
  sumsAhead: true,
}
