import type { Named } from '../../../settlement/types'
import type { ReceiptForm } from './inProgress'
import type { WriteoffRow } from '@/api/moneyModel'
import { differenceBy, omit } from 'es-toolkit'
import { create } from '@/api/receipt'
import { getDictsByCode } from '@/common/utils/auth'
import { navigateTo, topRoute } from '@/common/utils/navigation'
import { useMask } from '@/composables/useMask'
import { useWayOut } from '@/composables/useWayOut'
import { doubts } from '@/store/doubts'
import { ENTERED } from '../../../core/sources'
import { clearStorageAll, enterAt, getFormModelStorage, ownHandler, replaceForm, setDestination, setWriteoffs } from './inProgress'
import { payerOf, RECEIPT_TYPE, TYPE_NAMES } from './types'
import { findIn, withEntered } from './writeoffs'

export const RECEIPT_PAGES = {
  selectType: '/pages/receipt/selectType/selectType',
  selectBill: '/pages/receipt/selectBill/selectBill',
  selectedBill: '/pages/receipt/selectedBill/selectedBill',
  settlement: '/pages/receipt/settlement/settlement',
}

/** Where a receipt from a visit leads back to. */
export const VISIT_ROUTE = 'pages/visit/customer/detail'

/** A new receipt from the server, not stored anywhere yet. It always has a handler: on a visit none can be entered. */
export async function createReceipt(dataSourceType: number = ENTERED.APP): Promise<ReceiptForm> {
  const created = omit(await create(), ['dataSourceTypeName'])
  return { ...created, ...!created.handledBy && ownHandler(), dataSourceType }
}

function debtOf({ id, name }: Named): ReceiptForm {
  const receiptType = String(RECEIPT_TYPE.DEBT)
  const entry = getDictsByCode('fin_receipt_payment_type')?.find(({ itemValue }) => String(itemValue) === receiptType)
  const { comegoType, noun } = payerOf({ receiptType })
  return {
    receiptType,
    receiptTypeName: entry?.itemText ?? TYPE_NAMES[RECEIPT_TYPE.DEBT],
    comegoType,
    comegoTypeName: noun,
    customerId: id,
    customerName: name,
    isVisitAdd: true,
  }
}

export interface Visit {
  customerId: string
  customerName: string
  /** The record of the visit. */
  dataSourceId: string
}

/** The page on which a salesman collects from the customer whom he visits. */
export function visitReceiptUrl(visit: Visit): string {
  return `${RECEIPT_PAGES.selectBill}?params=${encodeURIComponent(JSON.stringify({ ...visit, goVisit: 1 }))}`
}

/** Stores a new receipt for that visit. */
export async function startVisitReceipt({ customerId, customerName, dataSourceId }: Visit): Promise<void> {
  const created = await createReceipt(ENTERED.VISIT)
  replaceForm({ ...created, ...debtOf({ id: customerId, name: customerName }), dataSourceId, goVisit: 1 })
}

/** Begins a receipt for those of a customer's open bills that the user has ticked. Resolves with whether that worked; if not, nothing has changed. */
export function useReceiptFor() {
  const { isBusy, attempt } = useMask()
  const { leave } = useWayOut()
  let begun: { id?: string, bills: WriteoffRow[] } | undefined

  return async function collect(customer: Named, bills: WriteoffRow[]): Promise<boolean> {
    const route = topRoute() ?? ''
    const created = !isBusy.value && await attempt(() => createReceipt())
    if (!created)
      return false
    leave(() => {
      enterAt('dealings')
      // The user may have come back from the receipt to tick more bills. What he entered for each bill is kept, and so are
      // the bills that he added there, unless the receipt was sent: the server may have booked it already.
      const { id = '', writeoffs = [] } = getFormModelStorage()
      const left = id === begun?.id && !doubts.wasSent(id) ? writeoffs : []
      const enteredFor = findIn(left)
      const added = differenceBy(left, [...begun?.bills ?? [], ...bills], ({ billId }) => billId)
      clearStorageAll()
      replaceForm({ ...created, ...debtOf(customer), isChooseOther: false })
      const ticked = bills.map((bill) => {
        const before = enteredFor(bill)
        return before ? withEntered(bill, before) : bill
      })
      setWriteoffs([...ticked, ...added])
      begun = { id: created.id, bills }
      setDestination(route)
      navigateTo(`${RECEIPT_PAGES.selectedBill}?isVisit=true`)
    })
    return true
  }
}
