import type { Num } from '@/api/bill'
import type { MoneyBill } from '@/api/moneyModel'
import { STATES } from '../../core/actions'
import { countData } from './sums'

interface Totalling<Field extends string> {
  amount: Field
  /** The states whose bills are added up, in the order in which they are shown. Bills in other states are only counted. */
  summed: { code: number, name: string }[]
  /** The ways in which effective bills were paid. */
  ways?: [name: string, field: Field][]
  /** A state whose bills come to nothing is left out. */
  hidesZero?: boolean
}

export interface StateTotals {
  summed: { name: string, count: number, amount: number, ways: { name: string, amount: number }[] }[]
  counted: { name: string, count: number }[]
}

export function totalsByState<Field extends string>(bills: (MoneyBill & { [field in Field]?: Num })[], totalling: Totalling<Field>): StateTotals {
  const { summed, ways = [], hidesZero } = totalling
  const inState = (code: number) => bills.filter(({ billState }) => Number(billState) === code)
  const others = bills.filter(({ billState }) => summed.every(({ code }) => code !== Number(billState))).map(({ billStateName = '' }) => billStateName)

  function sumsOf({ code, name }: Totalling<Field>['summed'][number]) {
    const members = inState(code)
    const paid = code === STATES.VALID.code ? ways.map(([name, field]) => ({ name, amount: countData(members, field) })) : []
    return { name, count: members.length, amount: countData(members, totalling.amount), ways: paid.filter(({ amount }) => amount) }
  }

  return {
    summed: summed.map(sumsOf).filter(({ count, amount }) => hidesZero ? amount : count),
    counted: [...new Set(others)].map(name => ({ name, count: others.filter(other => other === name).length })),
  }
}
