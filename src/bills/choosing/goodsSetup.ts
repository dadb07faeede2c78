import { storage } from '@/common/utils/storage'

/** How the user wants the pages where goods are chosen; kept on the phone. */
const STANDARD = {
  /** The catalogue stands on the left. */
  catalog: true,
  /** How deep the catalogue goes, 2 to 5. */
  catalogLevel: 3,
  /** The brands stand above the goods. */
  brand: true,
  /** A new bill whose warehouse is known skips the page where one is chosen. */
  skipWarehouse: true,
  quantityStepper: true,
  gift: true,
  /** A quantity for each unit, not one with a choice of units. */
  multiUnit: true,
  image: true,
  label: true,
  name: true,
  barcode: true,
  code: true,
  spec: true,
  stock: true,
}

export type GoodsSetup = typeof STANDARD

/** The key under which a bill type keeps these settings, and the page on which the user changes them. */
export interface GoodsSettings {
  key: string
  page: string
  /** What the type doesn't leave to the user. */
  fixed?: Partial<GoodsSetup>
}

export function getGoodsSetup(key: string, fixed?: Partial<GoodsSetup>): GoodsSetup {
  return { ...STANDARD, ...storage.peek<Partial<GoodsSetup>>(key), ...fixed }
}

export function setGoodsSetup(key: string, setup: GoodsSetup): void {
  storage.set(key, setup)
}
