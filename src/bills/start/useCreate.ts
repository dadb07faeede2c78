import type { BillKind } from '../core/types'
import type { Bill } from '@/api/bill'
import type { SelectorParams } from '@/composables/selector/params'
import type { Draft } from '@/store/drafts'
import { onBeforeUnmount } from 'vue'
import { create } from '@/api/bill'
import { getUserInfo } from '@/common/utils/auth'
import { hideLoading, loading } from '@/common/utils/index'
import { navigateTo, redirectTo } from '@/common/utils/navigation'
import { askUser } from '@/common/utils/plugin'
import { storage } from '@/common/utils/storage'
import { selectorUrl } from '@/composables/selector/params'
import { openDraft, startDraft } from '@/store/drafts'
import { getGoodsSetup } from '../choosing/goodsSetup'
import { SALE_DATASOURCE_TYPE, SALE_KEYS } from '../kinds/sale/constants'
import { originOf } from '../kinds/sale/origin'

interface Named {
  id?: string
  name?: string
}

export interface LaunchOptions {
  /** Where the bill comes from; entered in the app when left out. */
  dataSourceType?: number
  /** The record that it belongs to, such as a visit. */
  dataSourceId?: string
  customer?: Named
  warehouse?: Named
  /** The first page of the chain takes the place of the current one. */
  redirect?: boolean
}

const { APP } = SALE_DATASOURCE_TYPE
const IN_PROGRESS = 11

/** Bills in progress from before this moment have another shape. */
const OLDEST = new Date(2023, 10, 6, 20).getTime()

/** The bill that was left in the middle. Only one that was entered by hand is taken up again. */
function leftBehind({ keys }: BillKind, dataSourceType: number): Draft | undefined {
  const stored = storage.get<Bill>(keys.add, true)
  const isOffered = stored?.data
    && stored.timestamp > OLDEST
    && stored.data.billState === IN_PROGRESS
    && Number(stored.data.dataSourceType) === APP
    && dataSourceType === APP
  return isOffered ? openDraft(keys.add) : undefined
}

/** What the launch says about the header; the rest stays as the server has prepared it. */
function headerOf(bill: Bill, { dataSourceType = APP, dataSourceId = '', customer, warehouse }: LaunchOptions): Partial<Bill> {
  const { isVisit, isCar } = originOf({ dataSourceType })
  const { departmentId = '', departmentName = '' } = (isVisit || isCar ? getUserInfo()?.user : bill) ?? {}
  const party = customer?.id === undefined ? { id: bill.customerId, name: bill.customerName } : customer
  const store = warehouse?.id === undefined ? { id: bill.warehouseId, name: bill.warehouseName } : warehouse
  return {
    dataSourceType,
    dataSourceId,
    customerId: party.id ?? '',
    customerName: party.name ?? '',
    warehouseId: store.id ?? '',
    warehouseName: store.name ?? '',
    departmentId,
    departmentName,
  }
}

/** The choice of customer and warehouse that leads to the goods. What is known already is passed over. */
function firstPage(kind: BillKind, { customerId, warehouseId, dataSourceType }: Bill, isNew: boolean): string {
  const { keys, pages, texts } = kind
  const toWarehouse: SelectorParams = {
    destUrl: pages.goodsSelect,
    destType: 'navigate',
    toDest: Boolean(warehouseId),
    storageKey: keys.warehouse,
    defaultQueryParam: { status: false },
  }
  const { isVisit, isCar } = originOf({ dataSourceType })
  if (customerId && (isVisit || isCar))
    return warehouseId ? pages.goodsSelect : selectorUrl('warehouse', toWarehouse)

  const isWarehouseSettled = getGoodsSetup(kind).skipWarehouse && Boolean(warehouseId)
  // The customer's own warehouse is only asked for where it can still count.
  const withWarehouse = isNew && !isWarehouseSettled ? 1 : 0
  return selectorUrl('customer', {
    destType: 'navigate',
    ...isWarehouseSettled
      ? { destUrl: pages.goodsSelect, destParams: {} }
      : { destUrl: '/pages/components/warehouse/index', destParams: toWarehouse },
    toDest: Boolean(customerId),
    isShowMore: true,
    isPrompt: true,
    promptContent: texts.customerPrompt,
    storageKey: keys.party,
    defaultQueryParam: { status: false, isQueryWarehouse: withWarehouse, needSalesManDept: true, qwh: withWarehouse },
    placeholder: '客户名称/客户编号/联系电话',
  })
}

/** Starts bills: takes up the one that was left in the middle, or asks the server for a new one. */
export function useCreate() {
  let isLeft = false
  let isCreating = false
  onBeforeUnmount(() => isLeft = true)

  /** Writes what is known of the bill where the pages of the chain look for it, and opens the first of them. */
  function enter(kind: BillKind, draft: Draft, options: LaunchOptions, isNew: boolean) {
    const { bill } = draft
    Object.assign(bill, headerOf(bill, options))
    bill.billDetail ??= []
    draft.write()
    storage.set(SALE_KEYS.SALE_BILL_CAT, kind.cat)
    if (bill.customerId)
      storage.set(kind.keys.party, [{ id: bill.customerId, name: bill.customerName }])
    if (bill.warehouseId)
      storage.set(kind.keys.warehouse, [{ id: bill.warehouseId, name: bill.warehouseName }])
    return (options.redirect ? redirectTo : navigateTo)(firstPage(kind, bill, isNew))
  }

  /** The bill before stays until there is a new one: without network nothing is lost. */
  async function startNew(kind: BillKind, options: LaunchOptions): Promise<boolean> {
    if (isCreating)
      return false
    isCreating = true
    loading('单据创建中')
    try {
      const bill = await create(kind.cat)
      if (isLeft)
        return false
      storage.remove(kind.keys.party)
      storage.remove(kind.keys.warehouse)
      await enter(kind, startDraft(kind.keys.add, bill), options, true)
      return true
    }
    catch (failure) {
      // Shown by the request layer.
      console.warn('create', failure)
      return false
    }
    finally {
      isCreating = false
      hideLoading()
    }
  }

  /** Resolves with whether the bill is on its way; never when the user closes the question unanswered. */
  return async function createBill(kind: BillKind, options: LaunchOptions = {}): Promise<boolean> {
    const left = leftBehind(kind, options.dataSourceType ?? APP)
    if (!left)
      return startNew(kind, options)
    const goesOn = await askUser({
      content: kind.texts.draftPrompt,
      confirmText: '继续',
      cancelText: '新建',
      // A page that only starts the bill has nothing else to show.
      maskClick: !options.redirect,
    })
    if (!goesOn)
      return startNew(kind, options)
    await enter(kind, left, options, false)
    return true
  }
}
