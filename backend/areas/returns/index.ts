import type { Area } from '../area'

export const returns: Area = {}
