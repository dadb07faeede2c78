import type { LoanInfo } from '@/api/loan'
import { getLoanInfo } from '@/api/loan'
import { ENV } from '@/common/config/constants'
import { ENDPOINTS } from '@/common/config/env'
import { helpSite } from '@/common/utils/agreement'
import { getTenantId, getUserInfo } from '@/common/utils/auth'
import { reportLogs } from '@/common/utils/index'
import { toWebview } from '@/common/utils/navigation'
import { toPrivatePage } from '@/common/utils/privatePage'
import { endpoint, getHttpHeaders } from '@/common/utils/request'
import { storage } from '@/common/utils/storage'
import { getYearMonthDate } from '@/common/utils/timer'
import { toast } from '@/common/utils/toast'
import { openOutside, shareable } from '@/platform/browser'
import { authorisationAddress, isWebAddress } from './rules'

/** Who applies for the loan, and for which company. Read anew each time: the company's data may just have been completed. */
export function applicant() {
  const { user, tenant = [] } = getUserInfo() ?? {}
  return { user, tenant: tenant.find(({ tenantId }) => String(tenantId) === String(getTenantId())) }
}

/** The loan status that the partner has at this moment. */
export async function statusFor(productId = ''): Promise<LoanInfo> {
  return (await getLoanInfo({ productIdList: [productId], ignoreThirdError: false }))?.[0] ?? {}
}

export function openAuthorisation({ productId }: LoanInfo, logTitle: string): void {
  const environment = storage.get<string>('env', false, false) ?? ''
  reportLogs({ title: logTitle, content: `${environment}--------${JSON.stringify(ENDPOINTS)}---------${ENV}` })

  const headers = getHttpHeaders()
  toPrivatePage(authorisationAddress({
    site: shareable(helpSite()),
    baseUrl: shareable(endpoint('baseUrl')),
    manageUrl: shareable(endpoint('manageUrl')),
    token: headers['X-Access-Token'],
    tenantId: headers['X-Tenant-Id'],
    tenant: applicant().tenant,
    productId,
    today: getYearMonthDate(),
  }))
}

/** Opens web addresses only: any other could start another app, or run as a script inside this one. */
function follow(address: string | null | undefined, open: (address: string) => void): void {
  if (isWebAddress(address))
    open(address)
  else if (address)
    toast('申请地址无效')
}

export const openApplication = ({ loanApplyUrl }: LoanInfo) => follow(loanApplyUrl, address => toWebview(encodeURIComponent(address)))

export const applyOutside = (address?: string | null) => follow(address, openOutside)
