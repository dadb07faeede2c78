import type { Button } from '@/bills/actions/button'
import type { EditPage } from '@/bills/edit/useEdit'
import type { SaleBarButtons } from '@/bills/kinds/sale/buttons'
import { saving, verifying } from '@/bills/edit/buttons'
import { billButtons as looks } from '@/bills/kinds/sale/constants'
import { toSettlement } from '@/bills/trade/buttons'

/** The bar of a sale or a return that is being edited. */
export const editButtons: SaleBarButtons<Button<EditPage>> = {
  change: saving(looks.save),
  approval: saving(looks.approval),
  deapproval: saving(looks.deapproval),
  active: saving(looks.active),
  feeActive: toSettlement(looks.feeActive, 'edit=true&submit=true&path=edit&print=false'),
  verifyBill: verifying(looks.verifyBill, 1),
  unverifyBill: verifying(looks.unverifyBill, 0),
}
