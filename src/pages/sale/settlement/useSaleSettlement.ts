import { approveIntoOtherBill, savePayment } from '@/api/bill'
import { sale } from '@/bills/kinds/sale/trade'
import { soldSettlement } from '@/bills/kinds/selling/settlement'
import { sellingRoads } from '@/bills/kinds/selling/settlementRoads'
import { useCreditSettlement } from '@/bills/kinds/selling/useCreditSettlement'

export function useSaleSettlement() {
  return useCreditSettlement(sale, {
    form: soldSettlement,
    words: { rest: '挂账金额', unpaid: due => `本次金额 ￥${due} 将全部挂账，是否继续？` },
    roads: sellingRoads(savePayment, approveIntoOtherBill),
  })
}
