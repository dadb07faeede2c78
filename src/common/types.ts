/** Records that the login brings and every layer reads. Ids are texts: 19 digits don't fit a number. */

export interface FileRecord {
  id: string
  url: string
  thUrl?: string
  name?: string
  filename?: string
  contentType?: string
  isDefault?: boolean | number
}

/** One account set that the login phone belongs to, with its company's details. */
export interface Tenant {
  tenantId: string
  name: string
  /** -1 missing, 0 cancelled, 2 locked; a number or its text. */
  status: number | string
  hasEnrollCompany?: boolean | number
  enableLoanProduct?: boolean | number
  manualApproval?: number
  companyName?: string
  contactName?: string
  contactPhone?: string
  contactAddrProvince?: string
  contactAddrProvinceName?: string
  contactAddrCity?: string
  contactAddrCityName?: string
  contactAddrArea?: string
  contactAddrAreaName?: string
  contactAddrDetail?: string
  regNum?: string
  regFileId?: string
  regImageUrl?: string
  legalPersonName?: string
  legalPersonId?: string
  idFrontFileId?: string
  idFrontImageUrl?: string
  idBackFileId?: string
  idBackImageUrl?: string
  setDate?: string
  address?: string
}

export interface User {
  userId: string
  username: string
  realname: string
  iconPath?: Partial<FileRecord>
  employeeId?: string
  employeeName?: string
  departmentId?: string
  departmentName?: string
  defaultWarehouseId?: string
  defaultWarehouseName?: string
  vehicleSalesDefaultWarehouseId?: string
  vehicleSalesDefaultWarehouseName?: string
  /** 100 for a manager: ask `isManager()`. */
  isManager?: string | number
  isStop?: boolean | number
  enableEmployeeMap?: boolean
  hasCostPricePerm?: number
  hasModifyPricePerm?: number
}

export interface Role {
  roleName: string
}

export interface Perm {
  action: string
}

export interface MenuFunction {
  id: string
  name: string
  path?: string
  hidden?: boolean | number
  sortNo?: number
  meta: { icon: string, perms?: string[] }
}

export interface MenuGroup {
  id?: string
  name: string
  /** The first entry holds the group's functions. */
  children: { children: MenuFunction[] }[]
}

export interface UserInfo {
  tenant: Tenant[]
  user?: User
  userRole: Role[]
  perms: Perm[]
  menu: MenuGroup[]
  /** Added by the app: the tenant that the record belongs to. */
  tenantId?: string
}

export interface DictItem {
  dictCode: string
  itemValue: string
  itemText: string
  status: number | string
  sortValue: number | string
  isDefault?: boolean | number
}

export interface SystemSetup {
  globalSetup?: Record<string, unknown>
  busiSetup: BusiSetup
  dictSetup: DictItem[]
  tlbListRow: { code: string | number, label: string, iconColor?: string }[]
}

/** The rules of a tenant. Keys that the app doesn't know stay as they came. */
export interface BusiSetup {
  salingBusinessTimeType?: number
  allowSettleSaleEffect?: boolean
  enableSaleExamine?: boolean
  isOpenDeliverySinglePayment?: boolean
  saleReturnReason?: string
  allowSettlePurchase?: boolean
  controlStrictPurchaseGoods?: boolean
  isShowFreightAlightingFeeShare?: boolean
  isOpenFreightAlightingFeeShare?: boolean
  purchaseReturnReason?: string
  enableWarehouseAcct?: boolean
  enablePrichgDispatch?: boolean
  feeSettleMustActived?: boolean
  openControlZeroAmount?: boolean
  minZeroAmount?: number
  maxZeroAmount?: number
  isOpenOnlinePayment?: boolean
  isExistAliPayFundAccount?: boolean
  isExistWeChatFundAccount?: boolean
  enableBatchMgnt?: boolean
  enableMultiFlavor?: boolean
  isSignMoreTimes?: boolean
  isSignVisitSaling?: boolean
  isSignCarSaling?: boolean
  isControlStrictSalesTrajectory?: boolean
  salesTrajectoryTime?: number
  [key: string]: unknown
}

/** The business setup as its pages edit it: one flat record, unknown keys included. */
export type TenantSetupInfo = Record<string, unknown>
