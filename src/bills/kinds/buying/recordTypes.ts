import type { LineType, LineTypes } from '../../lines/rules'
import type { Line } from '@/api/bill'
import { figure, TYPED_PRICE } from '../../lines/calculation'

const RECORD_TYPE = { NORMAL: 0, GIFT: 1, REBATE: 2 } as const

export const recordTypes = [
  { id: RECORD_TYPE.NORMAL, name: '正常' },
  { id: RECORD_TYPE.GIFT, name: '赠送' },
  { id: RECORD_TYPE.REBATE, name: '抵返利' },
]

const NO_REBATE = { rebateAmount: 0, belongToMonth: '', incomeExpenditureCode: '', incomeExpenditureName: '' }

const types = recordTypes.map(({ id, name }): LineType => ({
  code: id,
  name,
  fields: { recordType: id, recordTypeName: name, isGift: id === RECORD_TYPE.GIFT, ...id !== RECORD_TYPE.REBATE && NO_REBATE },
}))

/** Goods that are taken against a rebate which the supplier owes. */
export const isRebate = ({ recordType }: Line) => Number(recordType) === RECORD_TYPE.REBATE

/** The line for another supplier. He doesn't owe the rebate, so a rebate line becomes an ordinary one. */
export function withoutRebate(line: Line): Line {
  return isRebate(line) ? { ...line, ...types[RECORD_TYPE.NORMAL].fields, purchaseAmount: figure(line.unitAmount) } : line
}

export const isFree = (line: Line) => !isRebate(line) && (Boolean(line.isGift) || Number(line.recordType) === RECORD_TYPE.GIFT)

function typeOf(line: Line): LineType {
  if (isRebate(line))
    return types[RECORD_TYPE.REBATE]
  return types[isFree(line) ? RECORD_TYPE.GIFT : RECORD_TYPE.NORMAL]
}

export const boughtTypes: LineTypes = {
  title: '选择类型',
  belongings: Object.keys(NO_REBATE) as (keyof Line)[],
  list: async () => types,
  of: typeOf,
  gift: { ...types[RECORD_TYPE.GIFT].fields, isAmountClearing: true, isSubsidy: false, priceSource: TYPED_PRICE },
}
