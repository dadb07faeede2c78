import type { Choosable, SelectorParams } from './params'
import { expect, it } from 'vitest'
import { stepAfter } from './choice'

const OLD = { id: '1', name: '老客户' }
const OTHER = { id: '2', name: '新客户' }
const BOUND = { ...OTHER, supplierBrandIds: ['101'] }
const UNBOUND = { ...OTHER, supplierBrandIds: [] }
const BROUGHT_IN = { ...OTHER, importRelationId: '12' }

const EDIT: SelectorParams = { isPrompt: true }
const CHAIN: SelectorParams = { isPrompt: true, destUrl: '/pages/next' }
const PURCHASE: SelectorParams = { ...CHAIN, type: 'purchase' }
const UNITS: SelectorParams = { isPrompt: true, type: 'otherDealingsUnits', comegoId: 12 }
const STRICT = { controlStrictPurchaseGoods: true }

it.each<[string, Choosable, Choosable | undefined, SelectorParams, typeof STRICT | undefined, string, boolean]>([
  ['a first choice', OTHER, undefined, CHAIN, STRICT, 'go on', false],
  ['a first choice on an edit page', OTHER, undefined, EDIT, STRICT, 'hand back', false],
  ['the current record again', OLD, OLD, CHAIN, STRICT, 'go on', false],
  ['another record', OTHER, OLD, CHAIN, STRICT, 'ask', true],
  ['another record on an edit page', OTHER, OLD, EDIT, STRICT, 'ask', true],
  ['another record that needs no question', OTHER, OLD, { destUrl: '/pages/next' }, STRICT, 'go on', true],

  ['a supplier who is bound to brands', BOUND, OLD, PURCHASE, STRICT, 'ask', true],
  ['a supplier who may deliver all', UNBOUND, OLD, PURCHASE, STRICT, 'go on', false],
  ['brands on which the tenant does not insist', BOUND, OLD, PURCHASE, undefined, 'go on', false],
  ['a supplier outside of a purchase', UNBOUND, OLD, { ...EDIT, type: 'supplier' }, undefined, 'ask', true],

  ['a unit that the party brought in, by text and number', BROUGHT_IN, OLD, UNITS, undefined, 'hand back', true],
  ['a unit that another party brought in', BROUGHT_IN, OLD, { ...UNITS, comegoId: '7' }, undefined, 'ask', true],
  ['a unit that nobody brought in, for nobody', OTHER, OLD, { ...UNITS, comegoId: undefined }, undefined, 'ask', true],
])('%s', (_, tapped, current, params, setup, next, isChanged) => {
  expect(stepAfter(tapped, current, params, setup)).toEqual({ next, isChanged })
})
