import type { PartyChange } from '../../edit/usePartyChange'
import type { Party } from '../../trade/types'
import type { Bill } from '@/api/bill'
import type { Supplier } from '@/api/supplier'
import { getOne } from '@/api/supplier'
import { getBusiSetup } from '@/common/utils/auth'
import { PAYMENT_TYPE } from './constants'
import { withoutRebate } from './recordTypes'

export const suppliers: Party<Supplier> = {
  noun: '供应商',
  history: 'purchase',
  of: ({ supplierId = '', supplierName = '' }) => ({ id: supplierId, name: supplierName }),
  fields: ({ id, name }) => ({ supplierId: id, supplierName: name }),
  load: id => getOne({ id }),
}

/** Ways of paying that use up a balance with the bill's supplier. */
const OF_SUPPLIER: number[] = [PAYMENT_TYPE.PREPAYMENT, PAYMENT_TYPE.DEDUCTION_SUPPLIER]

/** Whether the supplier may only deliver his own brands. */
export const keepsToBrands = ({ supplierBrandIds }: Supplier) => Boolean(supplierBrandIds?.length && getBusiSetup()?.controlStrictPurchaseGoods)

/** Gives a saved bill another supplier. Goods, prices and payments stay, except payments from the old one's balance. One who may only deliver his own brands gets an empty bill. */
export function supplierChange(): PartyChange<Supplier> {
  const isStrict = Boolean(getBusiSetup()?.controlStrictPurchaseGoods)

  async function moveTo(bill: Bill, supplier: Supplier): Promise<Bill> {
    const { address = '', contacter = '', phone = '', prepaidBalance = 0, prepaidLockAmount = 0, prepaidAmount = 0 } = supplier
    return {
      ...bill,
      ...suppliers.fields(supplier),
      ...{ address, contacter, phone, prepaidBalance, prepaidLockAmount, prepaidAmount },
      billPayment: bill.billPayment?.filter(({ paymentType }) => !OF_SUPPLIER.includes(paymentType)),
      billDetail: bill.billDetail.map(withoutRebate),
      ...keepsToBrands(supplier) ? { billDetail: [], billPayment: [], eraseOddAmount: 0 } : {},
    }
  }

  return {
    selector: 'supplier',
    params: {
      backLevel: 2,
      isShowAdd: false,
      isPrompt: isStrict,
      promptContent: '更换的供应商已关联品牌，所选商品将被清空，是否确认？',
      defaultQueryParam: { status: false, needSalesManDept: true },
      destUrl: '',
      type: 'supplier',
    },
    moveTo,
  }
}
