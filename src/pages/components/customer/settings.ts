import { storage } from '@/common/utils/storage'

export const SELECT_CUSTOMER_SETTING_KEY = '_select_customer_setting'

/** What the rows of customers show besides the name, in the order of the settings page. */
export const settingList = [
  { key: 'code', text: '显示客户编号', isShown: true },
  { key: 'arrearsAmount', text: '显示客户欠款', isShown: true },
  { key: 'contacter', text: '显示客户联系人', isShown: false },
  { key: 'phone', text: '显示客户电话', isShown: false },
  { key: 'address', text: '显示客户地址', isShown: true },
] as const

type CustomerSetting = Record<typeof settingList[number]['key'], boolean>

export function getSetting(): CustomerSetting {
  const stored = storage.get<Partial<CustomerSetting>>(SELECT_CUSTOMER_SETTING_KEY)
  return Object.fromEntries(settingList.map(({ key, isShown }) => [key, stored?.[key] ?? isShown])) as CustomerSetting
}

export function saveSetting(setting: CustomerSetting): void {
  storage.set(SELECT_CUSTOMER_SETTING_KEY, setting)
}
