import type { LineType, LineTypes } from '../../lines/rules'
import type { Line, SaleType } from '@/api/bill'
import { getSaleSpecialList } from '@/api/bill'
import { getList as getSuppliers } from '@/api/supplier'
import { figure, TYPED_PRICE } from '../../lines/calculation'
import { SALE_SPECIAL_TYPE } from './saleLine'

/** All sale types of the tenant; the list is short. */
async function allSaleTypes(): Promise<SaleType[]> {
  const page = await getSaleSpecialList({
    data: { keywords: '', status: false },
    page: { current: 1, size: 99, total: 0, orders: [] },
  })
  // The codes may come as numbers.
  return (page?.records ?? []).map(type => ({ ...type, code: String(type.code) }))
}

async function subsidiserOf({ brandId }: Line) {
  // Asked without a brand, the server would name just any supplier.
  const page = brandId
    ? await getSuppliers({ data: { supplierBrandIds: [brandId], status: false }, page: { current: 0, size: 1, total: 0 } })
    : undefined
  const supplier = page?.records?.[0]
  return { supplierId: supplier?.id ?? '', supplierName: supplier?.name ?? '' }
}

/** On a sale bill, goods that the customer gives back have a negative quantity. */
export function isReturned(line: Line): boolean {
  return figure(line.quantity) < 0
}

export function lineTypeOf(type: SaleType): LineType {
  return {
    code: type.code,
    name: type.name,
    fields: {
      saleSpecialCode: type.code,
      saleSpecialName: type.name,
      saleIconPath: type.iconPath,
      isSubsidy: type.isSubsidy,
      isAmountClearing: type.isAmountClearing,
      isJudgeNegativeGrossProfit: type.isJudgeNegativeGrossProfit,
      isCompareBasePrice: type.isCompareBasePrice,
      isGift: type.code === SALE_SPECIAL_TYPE.GIFT,
      displayAmount: '',
      ...type.isSubsidy ? {} : { subsidyAmount: '', supplierId: '', supplierName: '' },
    },
  }
}

export const saleTypes: LineTypes = {
  title: '销售类型',
  usual: SALE_SPECIAL_TYPE.NORMAL,
  belongings: ['isSubsidy', 'subsidyAmount', 'supplierId', 'supplierName'],
  list: async () => (await allSaleTypes()).map(lineTypeOf),
  of: ({ saleSpecialCode = '', saleSpecialName = '' }) => ({ code: saleSpecialCode, name: saleSpecialName }),
  // The subsidy is paid by the supplier of the goods' brand, unless the line names a supplier already.
  complete: async (line, { fields }) => fields.isSubsidy && !line.supplierId ? subsidiserOf(line) : {},
  gift: {
    saleSpecialCode: SALE_SPECIAL_TYPE.GIFT,
    saleSpecialName: '赠送',
    isAmountClearing: true,
    isGift: true,
    isSubsidy: false,
    priceSource: TYPED_PRICE,
  },
}
