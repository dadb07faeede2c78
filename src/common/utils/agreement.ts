import { AGREEMENT_URL } from '../config/constants'
import { toWebview } from './navigation'
import { endpoint } from './request'

export type Agreement = 'usermanual' | 'privacy'

/** Opens one of the agreements that a user consents to. Without a site of their own they lie beside the other web pages. */
export function showAgreement(name: Agreement): Promise<void> {
  const site = (AGREEMENT_URL || endpoint('h5Url')).replace(/\/$/, '')
  return toWebview(encodeURIComponent(`${site}/${name}.html?xpt=app`))
}
