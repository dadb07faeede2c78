import type { HandedOn } from '@/composables/selector/useSelector'

const found = import.meta.glob<{ followChoice: HandedOn }>('../kinds/*/followChoice.ts', { eager: true })

/**
 * What else changes when the party or the warehouse of a new bill is chosen. A family of bills declares that
 * in its `followChoice.ts`, because the selector pages know no types of bills.
 */
export const followChoice: HandedOn = (...choice) => Object.values(found).forEach(({ followChoice }) => followChoice(...choice))
