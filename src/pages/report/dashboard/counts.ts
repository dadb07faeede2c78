import type { Count } from './config'
import type { Figures } from '@/api/reportModel'
import { isPresent } from '@/common/utils/validate'
import { grouped } from '../figures'

/** A figure of a block as it is written. */
export function written({ name, field, prefix = '', suffix = '', format, subField, subSuffix = '' }: Count, totals: Figures) {
  const figure = totals[field]
  return {
    name,
    value: isPresent(figure) ? `${prefix}${format ? grouped(figure) : figure}${suffix}` : '-',
    sub: subField && `${totals[subField] ?? ''}${subSuffix}`,
  }
}
