import type { PictureName } from './pictures'
import { idOf } from '../kit/make'

const companyFields = [
  'companyName',
  'contactName',
  'contactPhone',
  'contactAddrProvince',
  'contactAddrProvinceName',
  'contactAddrCity',
  'contactAddrCityName',
  'contactAddrArea',
  'contactAddrAreaName',
  'contactAddrDetail',
  'regNum',
  'regFileId',
  'regImageUrl',
  'legalPersonName',
  'legalPersonId',
  'idFrontFileId',
  'idFrontImageUrl',
  'idBackFileId',
  'idBackImageUrl',
  'setDate',
  'address',
] as const

/** The company details that a tenant's manager fills in. */
type Company = { [field in (typeof companyFields)[number]]?: string }

export interface Tenant {
  tenantId: string
  name: string
  /** 1 usable, 0 cancelled, 2 locked, -1 missing. The real back end sends it as a number or as text. */
  status: number | string
  hasEnrollCompany: boolean
  company: Company
  /** The home tab shows the loan block. */
  enableLoanProduct?: boolean
  /** What the finance partner has approved, in yuan. */
  manualApproval?: number
}

/** Takes the company details out of a request, and nothing else that came with them. */
export function companyOf(details: Record<string, unknown>): Company {
  return Object.fromEntries(companyFields.map(field => [field, String(details[field] ?? '')]))
}

const picture = (name: PictureName) => idOf('picture', name)

const samples = {
  东桥食品批发: {
    status: 1,
    enableLoanProduct: true,
    company: {
      companyName: '东桥食品批发有限公司',
      contactName: '王建国',
      contactPhone: '13800000001',
      contactAddrProvince: '430000',
      contactAddrProvinceName: '湖南省',
      contactAddrCity: '430100',
      contactAddrCityName: '长沙市',
      contactAddrArea: '430102',
      contactAddrAreaName: '芙蓉区',
      contactAddrDetail: '东桥路18号副食批发市场B区12栋',
      regNum: '91430102MA0SAMPLE1',
      regFileId: picture('licence'),
      legalPersonName: '王建国',
      legalPersonId: '430102197603050011',
      idFrontFileId: picture('id-front'),
      idBackFileId: picture('id-back'),
      setDate: '2015-03-05',
      address: '湖南省长沙市芙蓉区东桥路18号',
    },
  },
  临江酒水商行: { status: 2, company: { companyName: '临江酒水商行' } },
  南市粮油贸易: { status: '2', company: { companyName: '南市粮油贸易有限公司' } },
  北门日化批发: { status: 1, company: { companyName: '北门日化批发部' } },
  西街副食商行: { status: 1, enableLoanProduct: true, company: undefined },
  湘江食品配送: { status: 1, enableLoanProduct: true, company: { companyName: '湘江食品配送有限公司', contactName: '周志强', contactPhone: '13800000006' } },
  万全百货仓储: { status: 1, company: { companyName: '万全百货仓储有限公司' } },
  长青商贸: {
    status: 1,
    enableLoanProduct: true,
    manualApproval: 300000,
    company: {
      companyName: '长青商贸（R&D 100% #1）有限公司',
      contactName: '高长青',
      contactPhone: '13800000025',
      regNum: '91430102MA0SAMPLE3',
      legalPersonName: '高长青',
      legalPersonId: '430102198001120033',
    },
  },
} satisfies Record<string, Partial<Tenant>>

export type TenantName = keyof typeof samples

export function sampleTenants(): Tenant[] {
  return Object.entries(samples).map(([name, { company, ...standing }]) => ({
    tenantId: idOf('tenant', name),
    name,
    ...standing,
    hasEnrollCompany: Boolean(company),
    company: { ...company },
  }))
}
