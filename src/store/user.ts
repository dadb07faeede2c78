import type { PasswordLogin, SmsLogin } from '@/api/login'
import type { MenuGroup, Perm, Role, User, UserInfo } from '@/common/types'
import { defineStore } from 'pinia'
import * as loginApi from '@/api/login'
import * as auth from '@/common/utils/auth'
import { setCanNavigateBack } from '@/common/utils/index'
import { toLogin } from '@/common/utils/navigation'
import { showModal } from '@/common/utils/plugin'
import { storage } from '@/common/utils/storage'
import { sessionTasks } from './session'

/** `loginComplete: false`: the user still has to choose a tenant. Plain `false`: a dialog has refused him, or he has turned away (`isWanted`). */
type LoginResult = { loginComplete: boolean } | false

interface Asking {
  /** False once the user has turned away: then nothing changes. */
  isWanted?: () => boolean
  /** Nobody is told when no answer comes. */
  isQuiet?: boolean
}

function refuse(content: string): false {
  showModal({ content, showCancel: false })
  return false
}

export const useUserStore = defineStore('user', {
  state: () => {
    // A start without network goes on with the record of the last one.
    const known: Partial<UserInfo> = auth.isLoggedIn() ? auth.getUserInfo()! : {}
    return {
      token: auth.getToken() ?? '',
      tenantId: auth.getTenantId() ?? '',
      userInfo: (known.user ?? {}) as Partial<User>,
      tenants: known.tenant ?? [],
      userRoles: known.userRole ?? [] as Role[],
      perms: known.perms ?? [] as Perm[],
      menus: known.menu ?? [] as MenuGroup[],
    }
  },
  getters: {
    user: state => state.userInfo,
    tenant: state => state.tenants.find(tenant => tenant.tenantId === state.tenantId),
    /** A right that isn't known yet is one that the user hasn't got. */
    mayChangePrices: ({ userInfo }) => Boolean(userInfo.userId) && String(userInfo.hasModifyPricePerm) !== '0',
    seesCosts: ({ userInfo }) => Number(userInfo.hasCostPricePerm) === 1,
  },
  actions: {
    async login(form: PasswordLogin): Promise<LoginResult> {
      return this.enter(await loginApi.loginByPassword(form))
    },

    async smsLogin(form: SmsLogin): Promise<LoginResult> {
      return this.enter(await loginApi.loginBySms(form))
    },

    /** After every login the server's tenant list decides again, whatever an earlier login chose. */
    enter(token: string): Promise<LoginResult> {
      this.forgetUser()
      this.setToken(token)
      storage.set('token', token, 0, false)
      return this.getUserInfo()
    },

    /** The next one at this phone may be somebody else. */
    forgetUser() {
      auth.removeUserInfo()
      this.$reset()
      this.setPerms([])
    },

    /** Enters a tenant when the server has told all that its pages need; until then the user stays where he is. */
    async getUserInfo(wanted: string | number = 0, { isWanted = () => true, isQuiet = false }: Asking = {}): Promise<LoginResult> {
      let info = await loginApi.getUserInfo(wanted, !isQuiet)
      if (!info?.tenant?.length)
        return refuse('缺少账套信息，请联系系统管理员')

      this.tenants = info.tenant
      const open = String(wanted) === '0' || !wanted
      if (open && info.tenant.length > 1)
        return { loginComplete: false }

      const tenantId = open ? info.tenant[0].tenantId : String(wanted)
      if (!info.user)
        info = await loginApi.getUserInfo(tenantId, !isQuiet)
      if (!info?.user)
        return refuse('缺少账套信息，请联系系统管理员')
      if (info.user.isStop)
        return refuse('账套用户已被停用，如有需要请联系账套管理员')

      const setup = await loginApi.getSystemSettings(tenantId, !isQuiet)
      if (!isWanted())
        return false
      this.take(info, info.user, tenantId)
      auth.setSystemSetup(setup)
      sessionTasks.forEach(task => task.start())
      return { loginComplete: true }
    },

    take(info: UserInfo, user: User, tenantId: string) {
      this.tenants = info.tenant ?? this.tenants
      this.setTenantId(tenantId)
      this.userInfo = user
      this.userRoles = info.userRole ?? []
      this.setPerms(info.perms ?? [])
      this.menus = info.menu ?? []
      auth.setUserInfo({ ...info, tenantId })
    },

    /** The record of the open tenant as it is now. */
    async refresh(): Promise<UserInfo> {
      const info = await loginApi.getUserInfo(this.tenantId)
      if (info?.user)
        this.take(info, info.user, this.tenantId)
      return info
    },

    async getSysSetup(): Promise<true> {
      auth.setSystemSetup(await loginApi.getSystemSettings())
      return true
    },

    logout() {
      this.setToken('')
      this.setTenantId('')
      storage.remove('env', false)
      // Nobody waits for the server: the phone has forgotten the login already.
      loginApi.logout().catch(failure => console.warn('logout', failure))
      toLogin()
    },

    async updateOperatorMapSetup(status: boolean) {
      await loginApi.updateOperatorMapSetup({ status })
      this.userInfo = { ...this.userInfo, enableEmployeeMap: status }
      const info = auth.getUserInfo()
      if (info?.user)
        auth.setUserInfo({ ...info, user: { ...info.user, enableEmployeeMap: status } })
    },

    setToken(token: string) {
      // The tasks also stop when the server has ended the login: nobody's position is reported from the login page.
      sessionTasks.forEach(task => task.stop())
      this.token = token
      token ? auth.setToken(token) : auth.removeToken()
    },

    setTenantId(tenantId: string) {
      const isOther = tenantId !== this.tenantId
      this.tenantId = tenantId
      tenantId ? auth.setTenantId(tenantId) : auth.removeTenantId()
      // The flag is stored by tenant and user, and where it is missing, every back press is blocked. In the same tenant
      // it stays as it is: an open popup may have set it.
      if (isOther)
        setCanNavigateBack(true)
    },

    setPerms(perms: Perm[]) {
      this.perms = perms
      auth.setPerms(perms)
    },
  },
})
