import type { Area } from '../area'
import { saleReturn } from './saleReturn'
import { returnSamples } from './samples'
import { takingBack } from './takingBack'

export const returns: Area = {
  billTypes: [saleReturn],
  amendments: [takingBack],
  samples: returnSamples,
}
