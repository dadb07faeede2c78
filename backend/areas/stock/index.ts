import type { Area } from '../area'

export const stock: Area = {}
