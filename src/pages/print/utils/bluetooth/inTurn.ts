import { limitAsync } from 'es-toolkit'

/** One use of Bluetooth after the other: a second connection, or an adapter that closes, would tear the receipt that is coming out. */
export const inTurn = limitAsync(<T>(use: () => Promise<T>) => use(), 1)
