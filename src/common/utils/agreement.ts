import { AGREEMENT_URL } from '../config/constants'
import { toWebview } from './navigation'
import { endpoint } from './request'

type Agreement = 'usermanual' | 'privacy'

/** The address of the agreements: a site of their own if there is one, or else the app's other web pages. */
export function helpSite(): string {
  return (AGREEMENT_URL || endpoint('h5Url')).replace(/\/$/, '')
}

/** Opens one of the agreements that a user consents to. */
export function showAgreement(name: Agreement): Promise<void> {
  return toWebview(encodeURIComponent(`${helpSite()}/${name}.html?xpt=app`))
}
