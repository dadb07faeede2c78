import type { Bill } from '@/api/bill'
import type { Button } from '@/bills/actions/button'
import type { DetailPage } from '@/bills/detail/useDetail'
import type { SaleBarButtons } from '@/bills/kinds/sale/buttons'
import { act } from '@/bills/actions/button'
import { billButtons as looks } from '@/bills/kinds/sale/constants'
import { inactivation, step, toEdit, toSettlement } from '@/bills/trade/buttons'

type Questions = Record<'deapproval' | 'inactive', (bill: Bill) => string>

/** The bar of a saved sale or return. */
export function detailButtons(keepReceipt: Button<DetailPage>, questions: Questions): SaleBarButtons<Button<DetailPage>> {
  return {
    change: toEdit(looks.edit),
    approval: step(looks.approval),
    deapproval: act<DetailPage>(looks.deapproval, {
      asks: ({ bill }) => questions.deapproval(bill),
      key: ({ timed }) => timed(),
      after: ({ bill, detailUrl }) => ({ url: detailUrl(bill.id) }),
    }),
    active: step<DetailPage>(looks.active, ({ timed }) => timed()),
    feeActive: toSettlement(looks.feeActive, 'edit=true&submit=true'),
    verifyBill: step(looks.verifyBill),
    unverifyBill: step(looks.unverifyBill),
    effective: { receipt: keepReceipt, inactive: inactivation(looks.inactive, questions.inactive) },
  }
}
