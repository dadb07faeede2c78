import type { BatchSettlementInfo } from '../handOvers'
import type { BatchResult } from '@/api/receiptBatch'
import { onUnload } from '@dcloudio/uni-app'
import { proxyRefs, reactive, ref } from 'vue'
import { getAddId, receiptBatchRecepayment } from '@/api/receiptBatch'
import { CATS } from '@/common/config/bills'
import { getUserInfo } from '@/common/utils/auth'
import { goBack, levelsToFirst } from '@/common/utils/navigation'
import { announce } from '@/common/utils/news'
import { showModal } from '@/common/utils/plugin'
import { useHandedOver } from '@/composables/useHandOver'
import { usePageBack } from '@/composables/usePageBack'
import { useWayOut } from '@/composables/useWayOut'
import { useWrite } from '@/composables/useWrite'
import { onLoad } from '@/platform/page-load'
import { doubts } from '@/store/doubts'
import { billsInDoubt, settledBills, SETTLEMENT_PAGE, settlementInfo, triedBatch } from '../handOvers'
import { getModalContent, PAYMENT_TYPE, paymentOf, sentBill } from './request'

function usualChoice(): BatchSettlementInfo {
  const { employeeId: id, employeeName: name } = getUserInfo()?.user ?? {}
  return { currentIndex: PAYMENT_TYPE.FUND_ACCOUNTS, account: [], employee: id && name ? [{ id, name }] : [] }
}

/** One payment for all the bills of a batch. */
export function useBatchSettlement() {
  const { leave } = useWayOut()
  const { answer } = useHandedOver(SETTLEMENT_PAGE)
  const { isBusy, attempt, write } = useWrite()
  const bills = settledBills.get() ?? []
  const remembered = settlementInfo.get()
  const choice = reactive(remembered ?? usualChoice())
  const amount = ref('')
  onLoad(query => amount.value = query.amount ?? '')

  let result: BatchResult | undefined

  onUnload(() => {
    settledBills.remove()
    if (!result?.handleFlag)
      settlementInfo.set(choice)
  })

  /** The page that has gathered the bills closes too once they are booked, unless it is the first of its browser tab. */
  const back = () => isBusy.value || leave(() => goBack(result?.handleFlag ? levelsToFirst() : 1))
  usePageBack(back)

  function refresh() {
    leave(async () => {
      await goBack()
      answer({ selectedData: bills })
    })
  }

  function tell(answer: BatchResult) {
    const { handleFlag: isBooked } = answer
    showModal({
      title: `批量收款${isBooked ? '成功' : '失败'}`,
      content: getModalContent(answer),
      maskClick: false,
      showCancel: !isBooked,
      confirmText: isBooked ? '知道了' : '确认并刷新',
      success: ({ confirm }) => confirm && !isBooked ? refresh() : back(),
    })
  }

  /** The last try had no answer, and the batch has changed since: the server's answer to the old batch would look like one to the new. */
  function askToCheck() {
    showModal({
      title: '提示',
      content: '上次提交没有收到答复，单据可能已收款，请刷新后核对金额',
      confirmText: '确认并刷新',
      success: ({ confirm }) => confirm && refresh(),
    })
  }

  async function confirm(isActive: boolean) {
    const payment = paymentOf(choice, Number(amount.value))
    if (!bills.length || !payment) {
      const missing = choice.currentIndex === PAYMENT_TYPE.FUND_ACCOUNTS ? '请选择资金账户' : '请选择经手人'
      return uni.showToast({ title: bills.length ? missing : '请选择结算单据', icon: 'none', mask: true })
    }
    if (isBusy.value || result?.handleFlag)
      return
    const tried = triedBatch.get()
    const id = tried?.id ?? await attempt(getAddId)
    if (!id)
      return
    const batch = { id, isActive, billCatEnum: CATS.SALE.id, recepayableBills: bills.map(sentBill), payment }
    const billIds = bills.map(({ billId }) => billId)
    if (JSON.stringify(tried) !== JSON.stringify(batch) && (doubts.has(id) || billsInDoubt.hasAny(billIds)))
      return askToCheck()
    triedBatch.set(batch)
    billsInDoubt.add(billIds)
    await write({
      record: id,
      send: () => receiptBatchRecepayment(batch),
      done(found) {
        triedBatch.remove()
        billsInDoubt.settle(billIds)
        // Bills that are booked must not be offered again, nor here: a browser that is loaded anew at the message leads back to this page.
        if (found.handleFlag) {
          settledBills.remove()
          announce('batchBooked', billIds)
        }
        tell(result = found)
      },
      // After a refusal the bills are no longer in doubt. Without any answer they still are.
      failed: () => doubts.has(id) || billsInDoubt.settle(billIds),
    })
  }

  return proxyRefs({ amount, choice, isRemembered: Boolean(remembered), confirm, back })
}
