import type { UnitEntry, UnitType } from '@/api/goods'

const order: UnitType[] = [1, 2, 0]

/** A quantity of small units in words, the biggest unit first: 33 is 1箱1盒3瓶. */
export function unitText(quantity: number, units: UnitEntry[]): string {
  const small = units.find(unit => unit.unitType === 0)!
  let rest = Math.abs(quantity)
  const sign = quantity < 0 ? '-' : ''
  const parts = order.map((type) => {
    const unit = units.find(unit => unit.unitType === type)
    const count = unit && (unit === small ? Number(rest.toFixed(3)) : Math.floor(rest / unit.convertRelation))
    if (!count)
      return ''
    rest -= count * unit.convertRelation
    return `${sign}${count}${unit.unitName}`
  })
  return parts.join('') || `0${small.unitName}`
}

/** How the units relate, the biggest first: 1箱=4盒=24瓶. Nothing for goods with one unit. */
export function conversionText(units: UnitEntry[]): string {
  if (units.length < 2)
    return ''
  const known = order.flatMap(type => units.find(unit => unit.unitType === type) ?? [])
  return known.map(({ convertRelation, unitName }) => `${known[0].convertRelation / convertRelation}${unitName}`).join('=')
}

/** Reads "瓶 盒6 箱24": the small unit, then how many of it each bigger one holds. */
export function unitsFrom(text: string): Pick<UnitEntry, 'unitType' | 'unitName' | 'convertRelation'>[] {
  const names = text.split(' ')
  const types: UnitType[] = names.length === 3 ? [0, 2, 1] : [0, 1]
  return names.map((name, index) => {
    const [, unitName, convert] = name.match(/^([^\d.]+)([\d.]*)$/)!
    return { unitType: types[index], unitName, convertRelation: Number(convert) || 1 }
  })
}
