import type { Base } from '../bases'
import type { CommissionLine } from '@/api/commission'
import { uniq } from 'es-toolkit'
import { sumInCents } from '@/bills/lines/sum'
import { BASES, figureText, SETTLED } from '../bases'

export type Scheme = ReturnType<typeof schemeOf>

const isTotal = ({ rowDataType }: CommissionLine) => Number(rowDataType) === 1

function baseOf({ commBaseType, commBaseTypeName }: CommissionLine): Base | undefined {
  return BASES.find(({ code, label }) => Number(commBaseType) === code || commBaseTypeName?.includes(label))
}

function schemeOf(rows: CommissionLine[], asked?: Base) {
  const base = asked ?? baseOf(rows[0])
  return {
    id: rows[0].schemaId,
    name: rows[0].schemaName,
    commission: sumInCents(rows.filter(isTotal).map(({ commAmount }) => commAmount)),
    columns: [base === SETTLED ? '单据' : '商品/单据', base?.label ?? ''],
    lines: rows.map((row) => {
      if (isTotal(row))
        return { title: '合计', figure: figureText(row, base), isTotal: true }
      const own = asked ?? baseOf(row)
      return { title: own === SETTLED ? '' : row.goodsName, billNo: row.billNo, figure: figureText(row, own) }
    }),
  }
}

/** Groups the rows by scheme, in the order of their first rows. `asked` is the one base that the page shows; without it each row names its own. */
export function schemesOf(rows: CommissionLine[], asked?: Base): Scheme[] {
  return uniq(rows.map(({ schemaId }) => schemaId)).map(id => schemeOf(rows.filter(({ schemaId }) => schemaId === id), asked))
}
