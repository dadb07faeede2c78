import type { Choosable, SelectorParams } from './params'
import type { BusiSetup } from '@/common/types'

/** What a tap on a record leads to, when one record is to be chosen. */
interface Step {
  next: 'ask' | 'go on' | 'hand back'
  /** Another party than before: what was chosen for the old one no longer holds. */
  isChanged: boolean
}

/** Fields that only some of the records have. */
interface Tapped extends Choosable {
  supplierBrandIds?: string[]
  importRelationId?: string | number
}

export function stepAfter(
  tapped: Tapped,
  current: Pick<Choosable, 'id'> | undefined,
  params: SelectorParams,
  setup?: BusiSetup,
): Step {
  const { type, isPrompt, destUrl } = params
  const isOther = current !== undefined && current.id !== tapped.id
  const isChanged = isOther && (type !== 'purchase' || isBoundToBrands(tapped, setup))
  if (isChanged && isPrompt && !isBroughtIn(tapped, params))
    return { next: 'ask', isChanged }
  return { next: destUrl ? 'go on' : 'hand back', isChanged }
}

/** The supplier sells certain brands only, and the tenant insists on that. */
function isBoundToBrands({ supplierBrandIds }: Tapped, setup?: BusiSetup): boolean {
  return Boolean(supplierBrandIds?.length && setup?.controlStrictPurchaseGoods)
}

/** The tapped unit was brought in by the bill's own party: then the user isn't asked. */
function isBroughtIn({ importRelationId }: Tapped, { type, comegoId }: SelectorParams): boolean {
  return type === 'otherDealingsUnits' && Boolean(comegoId) && String(importRelationId) === String(comegoId)
}
