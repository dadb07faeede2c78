/**
 * What the sample data is built with. Nothing here is random: the same names give the same
 * ids, numbers and choices at every start, whatever else is added or asked for before.
 */
import { createHash } from 'node:crypto'

type Name = string | number

function hash(names: Name[]): bigint {
  return createHash('sha256').update(names.join('/')).digest().readBigUInt64BE()
}

/** The id of a sample record, 19 digits: `idOf('customer', tenant.name, '好邻居超市')`. */
export function idOf(...names: Name[]): string {
  return String(10n ** 18n + hash(names) % (8n * 10n ** 18n))
}

/** A whole number from `least` to `most`. */
export function sampleNumber(least: number, most: number, ...names: Name[]): number {
  return least + Number(hash(names) % BigInt(most - least + 1))
}

export function sampleOf<T>(list: readonly T[], ...names: Name[]): T {
  return list[sampleNumber(0, list.length - 1, ...names)]
}

let issued = 0

/**
 * The id of a new record. It carries the time, because the app keeps bills in progress
 * on the device: their ids must not come back after a restart.
 */
export function newId(): string {
  issued = (issued + 1) % 1_000_000
  return String(BigInt(Date.now()) * 1_000_000n + BigInt(issued))
}

/**
 * Data that belongs to somebody: `const customersOf = belongingTo((tenant: Tenant) => …)`.
 * It is made when it is first asked for, and goes with its owner when the data is reset.
 */
export function belongingTo<Owner extends object, Data>(make: (owner: Owner) => Data): (owner: Owner) => Data {
  const made = new WeakMap<Owner, Data>()
  return (owner) => {
    if (!made.has(owner))
      made.set(owner, make(owner))
    return made.get(owner)!
  }
}
