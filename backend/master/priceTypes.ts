import { idOf } from '../kit/make'

interface Rule {
  /** Only for the types that the system itself knows. */
  fixedPricetypeId?: string
  /** How the price follows from the wholesale price. */
  factor: number
}

const rules = {
  参考采购价: { fixedPricetypeId: '1', factor: 0.8 },
  底价: { fixedPricetypeId: '2', factor: 0.85 },
  批发价: { fixedPricetypeId: '3', factor: 1 },
  参考零售价: { fixedPricetypeId: '4', factor: 1.3 },
  餐饮价: { factor: 1.05 },
  团购价: { factor: 0.95 },
} satisfies Record<string, Rule>

type PriceTypeName = keyof typeof rules

export interface PriceType extends Rule {
  id: string
  name: string
}

export const priceTypes = Object.entries<Rule>(rules).map(([name, rule]): PriceType => ({ ...rule, id: idOf('price type', name), name }))

export function priceTypeNamed(name: PriceTypeName): PriceType {
  return priceTypes.find(type => type.name === name)!
}
