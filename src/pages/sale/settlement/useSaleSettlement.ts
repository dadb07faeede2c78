import { approveIntoOtherBill, savePayment } from '@/api/bill'
import { saleSettlement } from '@/bills/kinds/sale/settlement'
import { sale } from '@/bills/kinds/sale/trade'
import { sellingRoads } from '@/bills/kinds/selling/settlementRoads'
import { useCreditPeriod } from '@/bills/kinds/selling/useCreditPeriod'
import { useSettlementPage } from '@/bills/settlement-page/useSettlementPage'

export function useSaleSettlement() {
  const period = useCreditPeriod()
  const page = useSettlementPage(sale, {
    form: saleSettlement,
    words: { rest: '挂账金额', unpaid: due => `本次金额 ￥${due} 将全部挂账，是否继续？` },
    opened: period.opened,
    gates: [period.gate],
    complete: period.complete,
    roads: sellingRoads(savePayment, approveIntoOtherBill),
  })
  return { page, period }
}
