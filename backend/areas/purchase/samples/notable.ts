import type { StoredBill } from '../../../bills/billType'
import type { Tenant } from '../../../system/tenants'
import type { BoughtGoods } from './sampleBill'
import type { FeeLine, PaymentLine } from '@/api/bill'
import { CATS } from '../../../../src/common/config/bills'
import { reversalOf } from '../../../bills/actions'
import { APPROVED, CANCELLED, EFFECTIVE, REVERSED, SAVED } from '../../../bills/states'
import { idOf } from '../../../kit/make'
import { openItems } from '../../../ledger/balances'
import { fundAccountNamed } from '../../../master/funds'
import { employeeNamed } from '../../../master/staff'
import { otherCompaniesOf, REGULAR_SUPPLIER, supplierNamed } from '../../../master/suppliers'
import { GIFT, REBATE } from '../figures'
import { FROM_ACCOUNT, FROM_OTHER, FROM_PREPAYMENT, FROM_REBATE } from '../payments'
import { goodsFrom, goodsNamed, sampleBill } from './sampleBill'

const RETURNED = { returnReason: '包装破损', manufactureDate: undefined }

/** A purchase with a gift, a rebate and returned goods, paid in all four ways, with freight, and with unloading owed to three companies. */
function withEverything(tenant: Tenant): StoredBill {
  const supplier = supplierNamed(tenant, REGULAR_SUPPLIER)
  const [juice, milk, water, tea] = ['100%橙汁', '晨露纯牛奶', '清泉天然水', '竹影绿茶'].map(name => goodsNamed(tenant, name))
  const { id: fundAccountId, name: fundAccountName } = fundAccountNamed(tenant, '总部现金')
  const [carrier, , ...gangs] = otherCompaniesOf(tenant).rows

  const payments: PaymentLine[] = [
    { paymentType: FROM_ACCOUNT, paymentAmount: 500, fundAccountId, fundAccountName },
    { paymentType: FROM_PREPAYMENT, paymentAmount: 300 },
    { paymentType: FROM_REBATE, paymentAmount: 4, supplierRebateId: openItems(tenant, 'rebate', supplier.id).at(-1)!.recepayableId },
    { paymentType: FROM_OTHER, paymentAmount: 3, otherCompanyId: carrier.id, supplierRebateId: openItems(tenant, 'otherReceivable', carrier.id).at(-1)!.recepayableId },
  ]
  const billAssist: FeeLine[] = [
    { assistType: 0, isOweMoney: true, amount: 140, otherCompanyId: carrier.id },
    ...[40, 35, 25].map((amount, place): FeeLine => ({ assistType: 1, isOweMoney: true, amount, otherCompanyId: gangs[place].id, remarks: place ? '' : '夜间卸货' })),
    { assistType: 0, isOweMoney: false, amount: 60, fundAccountId, fundAccountName },
  ]

  return sampleBill(tenant, {
    cat: CATS.PURCHASE,
    supplier,
    index: 60,
    goods: [[juice, 20], [juice, 12, { unitType: 0, recordType: GIFT, isGift: true }], [milk, 10], [tea, 8, { recordType: REBATE }], [water, -2, RETURNED]],
    header: {
      billState: SAVED,
      remarks: '赠品、返利、退货、四种付款',
      dataSourceType: 25,
      receiverBy: employeeNamed(tenant, '吕涛').id,
      eraseOddAmount: 0.5,
      billPayment: payments.map((payment, place) => ({ ...payment, id: idOf('payment', tenant.name, 'purchase', place) })),
      ...{ freight: 200, unloadGoodsCost: 100, billAssist, isShowFreightAlightingFeeShare: true, isOpenFreightAlightingFeeShare: true },
    },
  })
}

/** Today's bills, which the remarks tell apart: a purchase and a return in every state, and the large ones. */
export function* notableBills(tenant: Tenant): Iterable<StoredBill> {
  const supplier = supplierNamed(tenant, '竹影茶业')
  const tea = goodsFrom(tenant, supplier).slice(0, 2)

  for (const cat of [CATS.PURCHASE, CATS.PURCHASE_RETURN]) {
    const changes = cat === CATS.PURCHASE ? {} : RETURNED
    for (const [place, billState] of [SAVED, APPROVED, EFFECTIVE, REVERSED, CANCELLED].entries()) {
      const goods = tea.map((goods): BoughtGoods => [goods, place + 2, changes])
      const bill = sampleBill(tenant, { cat, supplier, index: 50 + place, goods, header: { billState, isShowFreightAlightingFeeShare: cat === CATS.PURCHASE } })
      yield bill
      if (billState === REVERSED)
        yield reversalOf(tenant, bill, { id: idOf('reversal', bill.id), billNo: `${bill.billNo}H` })
    }
  }

  yield withEverything(tenant)

  const all = goodsFrom(tenant)
  yield sampleBill(tenant, {
    cat: CATS.PURCHASE,
    supplier: supplierNamed(tenant, '长沙市海港国际进口母婴及特殊膳食用食品总代理有限责任公司'),
    index: 59,
    goods: Array.from({ length: 45 }, (_, place) => [all[place % all.length], place + 1]),
    header: { billState: SAVED, remarks: '整车到货，45行' },
  })
}
