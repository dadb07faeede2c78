import type { PricedParty } from '../lines/price'
import type { LineRules } from '../lines/rules'
import type { Voice } from './choice'
import type { Bill, Line, SpokenLine } from '@/api/bill'
import { omit } from 'es-toolkit'
import { CALC_TRIGGER, calcLine } from '../lines/calculation'
import { fillPrice } from '../lines/price'

/** What was said, as a line of this bill, worked out like a typed one. */
export function spokenLine(said: SpokenLine, bill: Bill, rules: LineRules, { isUnsigned }: Voice, party: PricedParty = {}): Line {
  const line: Line = { ...rules.fresh?.(bill), ...omit(said, ['matchedUnitType']) }
  if (isUnsigned)
    line.unitQuantity = Math.abs(Number(line.unitQuantity))
  fillPrice(line, party, rules)
  calcLine(line, CALC_TRIGGER.QUANTITY, rules)
  return line
}
