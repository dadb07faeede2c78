import { storage } from '@/common/utils/storage'

/** Which amounts of a goods line are shown until the user chooses others. His choice is kept on the phone. */
const STANDARD = {
  originalAmount: true,
  discount: false,
  unitAmount: false,
  cost: false,
  profit: false,
}

export type LineSetup = typeof STANDARD

export function getLineSetup(key: string): LineSetup {
  return { ...STANDARD, ...storage.peek<Partial<LineSetup>>(key) }
}

export function setLineSetup(key: string, setup: LineSetup): void {
  storage.set(key, setup)
}
