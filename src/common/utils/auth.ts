import type { BusiSetup, DictItem, Perm, SystemSetup, UserInfo } from '../types'
import { shallowRef } from 'vue'
import { storage } from './storage'

const TOKEN = '_qor2_token_'
const TENANT_ID = '_qor2_tenant_id_'
const USER_INFO = '_qor2_user_info_'
const SYSTEM_SETUP = '_qor2_system_setup_'

let login = 0

/**
 * Grows with each change of login and tenant. Each request notes it: an answer that comes under a
 * higher number was meant for somebody else.
 */
export function loginNumber(): number {
  return login
}

/** Whether a user is logged in and has entered a tenant. */
export function isLoggedIn(): boolean {
  const tenantId = getTenantId()
  // The tenant id of an earlier login stays stored until the user has chosen a tenant, but the user record is gone.
  return Boolean(getToken() && tenantId) && String(storage.peek<UserInfo>(USER_INFO, false)?.tenantId) === tenantId
}

export function setToken(token: string): void {
  login++
  storage.set(TOKEN, token, 0, false)
}

export function getToken(): string | undefined {
  return storage.get(TOKEN, false, false)
}

export function removeToken(): void {
  login++
  storage.remove(TOKEN, false)
}

export function setTenantId(tenantId: string): void {
  if (tenantId !== getTenantId())
    login++
  storage.set(TENANT_ID, tenantId, 0, false)
}

export function getTenantId(): string | undefined {
  const tenantId = storage.get(TENANT_ID, false, false)
  return tenantId === undefined ? undefined : String(tenantId)
}

export function removeTenantId(): void {
  login++
  storage.remove(TENANT_ID, false)
}

export function setUserInfo(info: UserInfo): void {
  storage.set(USER_INFO, info, 0, false)
}

export function getUserInfo(): UserInfo | undefined {
  return storage.get(USER_INFO, false, false)
}

export function removeUserInfo(): void {
  storage.remove(USER_INFO, false)
}

/** The user's rights. At the start of the app they are those of the stored login, until the server has answered. */
const perms = shallowRef((isLoggedIn() && getUserInfo()?.perms) || [])

/** For the user store. Templates that ask for a right are drawn anew. */
export function setPerms(list: Perm[]): void {
  perms.value = list
}

export function getPerms(): Perm[] {
  return perms.value
}

/** The setup is stored by tenant and phone number, so the tenant id must be set before. */
export function setSystemSetup(setup: SystemSetup): void {
  storage.set(SYSTEM_SETUP, setup)
}

/** Lists ask for texts in every row, and the setup holds all dictionaries: `peek` keeps it in memory. */
function systemSetup() {
  return storage.peek<SystemSetup>(SYSTEM_SETUP)
}

export function getBusiSetup(): BusiSetup | undefined {
  const setup = systemSetup()
  return setup && { ...setup.busiSetup }
}

/** The row action buttons of list pages. */
export function getTlbList(): SystemSetup['tlbListRow'] | undefined {
  return systemSetup()?.tlbListRow?.map(button => ({ ...button }))
}

/** The entries of one dictionary in their order; disabled ones only when asked for. */
export function getDictsByCode(code: string, withDisabled = false): DictItem[] | undefined {
  const setup = systemSetup()
  return setup && (setup.dictSetup ?? [])
    .filter(item => item.dictCode === code && (withDisabled || Number(item.status) === 1))
    .sort((a, b) => Number(a.sortValue) - Number(b.sortValue))
    .map(item => ({ ...item }))
}

/** The text of a stored value; a number 0 counts as no value. */
export function getDictText(value: unknown, code: string): string {
  if (!value || !code)
    return ''
  const text = String(value)
  return systemSetup()?.dictSetup?.find(item => item.dictCode === code && String(item.itemValue) === text)?.itemText ?? ''
}
