import type { SystemSetup, Tenant, TenantSetupInfo, UserInfo } from '@/common/types'
import type { ApiResponse } from '@/common/utils/request'
import { mapValues } from 'es-toolkit'
import { MANAGE_HOST, request } from '@/common/utils/request'

export interface PasswordLogin {
  phone: string
  password: string
}

export interface SmsLogin {
  phone: string
  code: string
  identificationCode: string
}

export interface PasswordReset {
  phone: string
  smsCode: string
  sessionId: string
  password: string
}

export interface AccountCancellation {
  mobile: string
  code: string
  identificationCode: string
}

/** What the server reads from the picture of a business licence. */
export interface Licence {
  regNum?: string
  name?: string
  capital?: string
  person?: string
  address?: string
  business?: string
  type?: string
  period?: string
  composingForm?: string
  recognizeWarnCode?: unknown
  recognizeWarnMsg?: unknown
  isDuplication?: unknown
  angle?: unknown
  regRequestId?: string
  registrationDate?: string
  /** As it is printed: 2015年3月5日. */
  setDate?: string
}

export type CardSide = 'FRONT' | 'BACK'

/** What the server reads from one side of an ID card. */
export interface IdCard {
  name?: string
  sex?: string
  nation?: string
  birth?: string
  address?: string
  idNum?: string
  frontRequestId?: string
  authority?: string
  validDate?: string
  backRequestId?: string
}

export function loginByPassword(form: PasswordLogin) {
  return request<string>({ url: 'login/password', method: 'POST', data: form })
}

export function loginBySms(form: SmsLogin) {
  return request<string>({ url: 'login/sms', method: 'POST', data: form })
}

export function checkUserExist(phone: string) {
  return request<{ exist: boolean }>({ url: 'sys/user/exist', data: { phone } })
}

/** Sends a code and resolves with its identification, which goes back with what the user typed. */
export function getSmsCode(mobile: string) {
  return request<string>({ url: 'sys/sms/send/code', data: { mobile }, host: MANAGE_HOST })
}

export function resetPassword(form: PasswordReset) {
  return request({ url: 'sys/user/forgetPassword', method: 'POST', data: form })
}

/** The app compares ids as texts, and some servers send short ones as numbers. */
function withTextIds<Entry extends object>(entry: Entry): Entry {
  return mapValues(entry, (value, field) => typeof value === 'number' && /(?:^i|I)d$/.test(String(field)) ? String(value) : value) as Entry
}

export async function getUserInfo(tenantId: string | number = 0, errorMessageMode?: boolean): Promise<UserInfo> {
  const info = await request<UserInfo>({ url: 'sys/user/init', data: { 'X-Tenant-ID': tenantId }, errorMessageMode })
  return info && { ...info, tenant: info.tenant?.map(withTextIds), user: info.user && withTextIds(info.user) }
}

export function updateCompany(company: Partial<Tenant>) {
  return request({ url: 'prod/cust/company', method: 'POST', data: company })
}

export function ocrGetLicense(data: { imageUrl: string }) {
  return request<ApiResponse<Licence>>({ url: '/sys/busi/ocr/license', method: 'POST', data, isTransformResponse: true })
}

export function ocrGetIdCard(data: { imageUrl: string, cardSide: CardSide }) {
  return request<ApiResponse<IdCard>>({ url: '/sys/busi/ocr/idcard', method: 'POST', data, isTransformResponse: true })
}

export function logout() {
  return request({ url: 'login/out', resolvesRefusal: true, errorMessageMode: false })
}

export function getSystemSettings(tenantId?: string, errorMessageMode = true) {
  return request<SystemSetup>({ url: 'sys/global/params/detail', tenantId, errorMessageMode })
}

export function updateOperatorMapSetup(data: { status: boolean }) {
  return request({ url: 'sys/operator/map/status', data })
}

export function cancelAccount(form: AccountCancellation) {
  return request<ApiResponse>({
    url: '/prod/cust/regist/logoff',
    method: 'POST',
    data: form,
    host: MANAGE_HOST,
    isTransformResponse: true,
  })
}

/** A setting that nobody has ever chosen comes as null and stays null: else a save would store the app's default for it. */
export function getTenantSetupInfo() {
  return request<TenantSetupInfo>({ url: 'sys/tenant/setup/info', keepsNulls: true })
}

/** Resolves with the refusals; an empty list means saved. */
export function saveTenantSetupInfo(info: TenantSetupInfo) {
  return request<{ title: string }[]>({ url: 'sys/tenant/setup/save', method: 'POST', data: info })
}

export function getManagerPhone() {
  return request<{ phone: string }>({ url: 'sys/reset/phone' })
}
