import type { UserInfo } from '@/common/types'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it } from 'vitest'
import { setTenantId, setUserInfo } from '@/common/utils/auth'
import { formatChineseDateToIso, licenceInfo, ocrInfo, sharedForm, startForm } from './form'

beforeEach(() => setActivePinia(createPinia()))

it.each([
  ['2015年3月5日', '2015-03-05'],
  ['成立于2018年11月20日', '2018-11-20'],
  ['2015-03-05', ''],
  [undefined, ''],
])('reads the founding date "%s"', (text, date) => {
  expect(formatChineseDateToIso(text)).toBe(date)
})

it('sends what was read from both papers', () => {
  const sent = (form: Parameters<typeof ocrInfo>[0]) => JSON.parse(JSON.stringify(ocrInfo(form)))
  const regInfo = licenceInfo({ name: '西街副食', address: '西街66号', recognizeWarnCode: [-9102], setDate: '2018年11月20日' })

  expect(sent({ address: '东桥路18号' })).toEqual({ address: '东桥路18号' })
  expect(sent({ address: '东桥路18号', regInfo, frontInfo: { name: '陈秀英', address: '南市1号', idNum: '43' }, backInfo: { authority: '长沙' } })).toEqual({
    name: '陈秀英',
    address: '西街66号',
    idNum: '43',
    authority: '长沙',
    recognizeWarnCode: '[-9102]',
  })
})

it('starts with the form of another page, else with the record of the tenant', () => {
  setTenantId('1000000000000000002')
  expect(startForm()).toEqual({ tenantId: '1000000000000000002' })

  const tenant = [{ tenantId: '1000000000000000001' }, { tenantId: '1000000000000000002', name: '西街', status: 1, companyName: '西街副食' }]
  setUserInfo({ tenant, tenantId: '1000000000000000002' } as UserInfo)
  expect(startForm()).toEqual(tenant[1])

  sharedForm.write({ companyName: '改过的' })
  expect(startForm()).toMatchObject({ companyName: '改过的' })
})
