import type { BillKind } from '../core/types'
import { storage } from '@/common/utils/storage'

/** Which amounts the user wants to see of a goods line; kept on the phone. */
const STANDARD = {
  originalAmount: true,
  discount: false,
  unitAmount: false,
  cost: false,
  profit: false,
}

export type LineSetup = typeof STANDARD

type Keys = Pick<BillKind['keys'], 'lineSetup'>

export function getLineSetup({ keys }: { keys: Keys }): LineSetup {
  return { ...STANDARD, ...storage.get<Partial<LineSetup>>(keys.lineSetup) }
}

export function setLineSetup({ keys }: { keys: Keys }, setup: LineSetup): void {
  storage.set(keys.lineSetup, setup)
}
