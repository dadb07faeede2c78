import { navigateTo, switchTab } from '@/common/utils/navigation'
import { announce } from '@/common/utils/news'
import { isManager } from '@/common/utils/permission'
import { setAppEntryShow } from '@/common/utils/plugin'
import { useUserStore } from '@/store/user'

/** What brought the user to the home tab; its blocks hear it and decide afresh what to show. */
type Reason = 'login' | 'tenant' | 'company'

export function toHome(reason: Reason): void {
  setAppEntryShow(true)
  switchTab('/pages/home/index')
  announce('pageHomeIndexReload', reason)
}

/** Where a complete login leads: a manager first fills in the details that his company still lacks. */
export function enterTenant(reason: Reason): void {
  const { user, tenant } = useUserStore()
  if (isManager(user) && !tenant?.hasEnrollCompany)
    navigateTo('/pages/system/company/company')
  else
    toHome(reason)
}
