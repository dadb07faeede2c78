import type { CardSide, IdCard, Licence } from '@/api/login'
import type { Tenant } from '@/common/types'
import type { FieldChecks } from '@/composables/useFormCheck'
import type { HandOver } from '@/composables/useHandOver'
import { pick } from 'es-toolkit'
import { getUserInfo } from '@/common/utils/auth'
import { storage } from '@/common/utils/storage'
import { isMobile } from '@/common/utils/validate'
import { useUserStore } from '@/store/user'

/** The tenant's record with its company details, as the three pages hand it to each other. */
export interface CompanyForm extends Partial<Tenant> {
  /** What was read from the licence and from the two sides of the ID card. */
  regInfo?: Licence
  frontInfo?: IdCard
  backInfo?: IdCard
}

const LICENCE_FIELDS: (keyof Licence)[] = [
  'regNum',
  'name',
  'capital',
  'person',
  'address',
  'business',
  'type',
  'period',
  'composingForm',
  'recognizeWarnCode',
  'recognizeWarnMsg',
  'isDuplication',
  'angle',
  'regRequestId',
  'registrationDate',
]

const CARD_FIELDS: Record<CardSide, (keyof IdCard)[]> = {
  FRONT: ['name', 'sex', 'nation', 'birth', 'address', 'idNum', 'frontRequestId'],
  BACK: ['authority', 'validDate', 'backRequestId'],
}

const HANDED_OVER = 'newUser'

/** The pages for the pictures of licence and ID card. They store the whole form again under the same key, so their answer is empty. */
export const LICENCE_PAGE: HandOver<CompanyForm, void> = { page: '/pages/system/company/businessLicense', key: HANDED_OVER, event: 'onBack' }
export const ID_CARD_PAGE: HandOver<CompanyForm, void> = { page: '/pages/system/company/IdCardUpload', key: HANDED_OVER, event: 'onIdBack' }

export const sharedForm = {
  write: (form: CompanyForm) => storage.set(HANDED_OVER, form),
  read: () => storage.get<CompanyForm>(HANDED_OVER),
  remove: () => storage.remove(HANDED_OVER),
}

/** What another page has handed over, else what the server knows of the company. */
export function startForm(): CompanyForm {
  const info = getUserInfo()
  const known = info?.tenant.find(tenant => String(tenant.tenantId) === String(info.tenantId))
  return { tenantId: useUserStore().tenantId, ...(sharedForm.read() ?? known) }
}

function required(field: keyof Tenant, message: string) {
  return (form: CompanyForm) => String(form[field] ?? '').trim() ? '' : message
}

export const companyChecks: FieldChecks<CompanyForm> = {
  companyName: required('companyName', '请输入公司名称'),
  contactName: required('contactName', '请输入联系人'),
  contactPhone({ contactPhone }) {
    if (!contactPhone)
      return '请输入手机号'
    return isMobile(contactPhone) ? '' : '请输入有效的手机号'
  },
  contactAddrArea: required('contactAddrArea', '请选择省市区'),
  contactAddrDetail: required('contactAddrDetail', '请输入详细地址'),
}

export function licenceInfo(licence: Licence): Licence {
  return pick(licence, LICENCE_FIELDS)
}

export function cardInfo(side: CardSide, card: IdCard): IdCard {
  return pick(card, CARD_FIELDS[side])
}

/** All that was read from the pictures, in one record. Both papers have a name and an address: the card's name counts, and the licence's address. */
export function ocrInfo({ regInfo, frontInfo, backInfo, address }: CompanyForm) {
  return {
    ...regInfo,
    ...frontInfo,
    ...backInfo,
    address: regInfo?.address || address,
    // Undefined for a missing value, which leaves the field out.
    recognizeWarnCode: JSON.stringify(regInfo?.recognizeWarnCode ?? undefined),
    recognizeWarnMsg: JSON.stringify(regInfo?.recognizeWarnMsg ?? undefined),
  }
}

/** Turns 2015年3月5日 into 2015-03-05; empty when the text holds no such date. */
export function formatChineseDateToIso(text: unknown): string {
  const [, year, month, day] = /(\d{4})年(\d{1,2})月(\d{1,2})日/.exec(String(text)) ?? []
  return year ? `${year}-${month.padStart(2, '0')}-${day.padStart(2, '0')}` : ''
}
