import type { Paid } from './form'
import type { PaymentLine } from '@/api/bill'
import type { ReceiptPayments } from '@/api/moneyModel'
import type { ReceiptForm } from '@/bills/kinds/money/receipt/inProgress'
import type { Tile } from '@/bills/settlement/types'
import { onUnload } from '@dcloudio/uni-app'
import { isEmptyObject } from 'es-toolkit'
import { computed, proxyRefs, ref, shallowRef, watch } from 'vue'
import {
  getFormModelStorage,
  handleCustomer,
  isInProgress,
  keepUnfinishedPayment,
  mergeFormModelStorage,
  takeUnfinishedPayment,
} from '@/bills/kinds/money/receipt/inProgress'
import { isOfType, RECEIPT_TYPE } from '@/bills/kinds/money/receipt/types'
import { figure } from '@/bills/lines/calculation'
import { COMBINED, SINGLE } from '@/bills/settlement-page/useSettlementPage'
import { navigateTo } from '@/common/utils/navigation'
import { useWayOut } from '@/composables/useWayOut'
import { onLoad } from '@/platform/page-load'
import { paymentsOf } from '../payments'
import { receipts } from '../receipt'
import { TILES } from './form'

/** What the page held when the user left it, or the app ended. */
interface Unfinished {
  paymentTabIndex: number
  singleSelectIndex: number | ''
  singleConfirmData?: PaymentLine
  /** What was due then. */
  receivableAmount?: number
  singlePayments: ReceiptPayments & { paymentType?: number }
  multiplePayments: Paid
}

const paidOf = ({ payments, receiptAmount, eraseOddAmount }: Paid): Paid => ({ payments, receiptAmount, eraseOddAmount })

function paidBy(line: PaymentLine): Paid {
  return paidOf({ payments: paymentsOf([line]), receiptAmount: figure(line.paymentAmount) })
}

/** How the money of the receipt in progress comes in: in one way, or in several together. */
export function useReceiptSettlement() {
  const { leave, back, giveUp } = useWayOut()
  /** The receipt in progress, with the payments that the combined form begins with. */
  const receipt = shallowRef<ReceiptForm>()
  const isEdit = ref(false)
  const hasTabs = computed(() => !isEdit.value && isOfType(receipt.value ?? {}, RECEIPT_TYPE.DEBT))
  const tab = ref(COMBINED)
  const single = shallowRef<{ tile: Tile, line: PaymentLine }>()
  const combined = shallowRef<Paid>({})

  onLoad(({ type }) => {
    isEdit.value = type === 'edit'
    handleCustomer()
    const stored = getFormModelStorage()
    if (!stored.id)
      return giveUp('页面参数错误，未获取到单据信息')
    const { paymentTabIndex = SINGLE, singleSelectIndex, singleConfirmData, receivableAmount, multiplePayments = stored } = takeUnfinishedPayment<Unfinished>()
    combined.value = paidOf(multiplePayments)
    receipt.value = { ...stored, ...combined.value }
    tab.value = hasTabs.value ? paymentTabIndex : COMBINED
    if (!singleConfirmData || typeof singleSelectIndex !== 'number')
      return
    if ([receivableAmount, singleConfirmData.paymentAmount].some(amount => figure(amount) === figure(stored.receivableAmount)))
      single.value = { tile: TILES[singleSelectIndex], line: singleConfirmData }
    // Something else is due now: the user says anew how it is paid.
    else if (tab.value === SINGLE)
      mergeFormModelStorage({ payments: {}, receiptAmount: undefined, eraseOddAmount: undefined })
  })

  function write() {
    const paid = tab.value === COMBINED ? combined.value : single.value && paidBy(single.value.line)
    if (paid)
      mergeFormModelStorage(paid)
  }

  function next() {
    write()
    if (isEdit.value)
      back()
    else
      leave(() => navigateTo(`/${receipts.routes.edit}?type=add`))
  }

  function paySingle([line]: PaymentLine[], tile: Tile) {
    single.value = { tile, line }
    next()
  }

  const isNew = () => !isEdit.value && isInProgress(receipt.value ?? {})

  watch([tab, single, combined], () => {
    if (!isNew())
      return
    const { tile, line } = single.value ?? {}
    keepUnfinishedPayment({
      paymentTabIndex: tab.value,
      singleSelectIndex: tile ? TILES.indexOf(tile) : '',
      singleConfirmData: line,
      receivableAmount: figure(receipt.value?.receivableAmount),
      singlePayments: line ? { paymentType: line.paymentType, ...paymentsOf([line]) } : {},
      multiplePayments: combined.value,
    } satisfies Unfinished, Boolean(line) || !isEmptyObject(combined.value.payments ?? {}))
  })
  onUnload(() => isNew() && write())

  return proxyRefs({ receipt, isEdit, hasTabs, tab, single, combined, paySingle, next, back })
}
