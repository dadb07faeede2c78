import type { BillKind } from '../core/types'
import type { Bill } from '@/api/bill'
import type { SelectorOption } from '@/components/public/pub-selector/choice'
import { omit } from 'es-toolkit'
import { computed, nextTick, proxyRefs, toRaw, watch } from 'vue'
import { save } from '@/api/bill'
import { goBack, navigateTo, redirectTo } from '@/common/utils/navigation'
import { storage } from '@/common/utils/storage'
import { useFormCheck } from '@/composables/useFormCheck'
import { usePageBack } from '@/composables/usePageBack'
import { useResend } from '@/composables/useResend'
import { useWayOut } from '@/composables/useWayOut'
import { getPageOperPerm, GRANT_KEYS } from '../core/permissions'
import { bringIntoView } from '../core/scroll'
import { useDraft } from '../core/useDraft'
import { useMask } from '../core/useMask'
import { billButtons, PAYMENT_TYPE } from '../kinds/sale/constants'
import { originOf } from '../kinds/sale/origin'
import { figure } from '../lines/calculation'
import { getBillSaveModel } from '../lines/saveBody'
import { isTurnedRound } from '../settlement/rules/amounts'
import { debtOf } from '../settlement/rules/debt'
import { useHeader } from '../trade/useHeader'

/** Covers the top of the page, with the phone's own status bar at most. */
const TITLE_BAR = 96

/** Code 0 is a method of delivery too. */
const isBlank = (value: unknown) => value === undefined || value === null || value === ''

/** The header of a new bill, and its save. */
export function useForm(kind: BillKind) {
  const draft = useDraft(kind.keys.add)
  if (!draft)
    return undefined
  const { bill } = draft
  watch(() => omit(bill, ['billDetail']), () => draft.changed(), { deep: true })

  const { leave, isLeft } = useWayOut()
  const { isBusy, withMask } = useMask()
  const back = () => isBusy.value || leave(goBack)
  usePageBack(back)

  const { isCar, isVisit } = originOf(bill)
  const settled = kind.settled(bill, { page: 'add' })
  const permissions = getPageOperPerm(bill.tblActions, GRANT_KEYS.add)

  /** What was agreed with the customer stands for all that is still empty. */
  const { canTypeNumber, customer, timeHint, prepare, setWarehouse, change } = useHeader(kind, () => bill, withMask, (record) => {
    if (isBlank(bill.deliveryMethod)) {
      bill.deliveryMethod = isCar ? 0 : record.deliveryMethod ?? ''
      bill.deliveryMethodName = isCar ? '送货' : record.deliveryMethodChs ?? ''
    }
    bill.expectedDeliveryDate ||= record.expectedDeliveryDate ?? ''
    if (!bill.address) {
      const { address = '', contacter = '', phone = '' } = (record.address ? record : record.customerAddresss?.[0]) ?? {}
      Object.assign(bill, { address, contacter, phone })
    }
  })
  // Shown by the request layer.
  prepare().catch(failure => console.warn('customer', failure))

  const amounts = computed(() => kind.amounts(bill))
  const { errors, check, checkAll } = useFormCheck(() => ({
    deliveryMethod: bill.deliveryMethod,
    warehouseName: bill.warehouseName,
    handledName: bill.handledName,
    departmentName: bill.departmentName,
    eraseOddAmount: amounts.value,
  }), {
    deliveryMethod: ({ deliveryMethod }) => isBlank(deliveryMethod) ? '请选择送货方式' : '',
    warehouseName: ({ warehouseName }) => warehouseName ? '' : '请选择仓库',
    handledName: ({ handledName }) => handledName ? '' : '请选择业务员',
    departmentName: ({ departmentName }) => departmentName ? '' : '请选择部门',
    eraseOddAmount: ({ eraseOddAmount: { total, due } }) => isTurnedRound(total, due) ? '抹零前后应收金额须同向' : '',
  })

  function finish(id: string) {
    draft?.close()
    storage.remove(kind.keys.party)
    storage.remove(kind.keys.warehouse)
    uni.$emit(kind.events.listRefresh)
    leave(() => redirectTo(`${kind.pages.detail}?billId=${id}&isAdd=true`))
  }

  const send = useResend((ignoreError, body: Bill, actionKind: number) =>
    withMask('保存中', async () => finish((await save(body, actionKind, ignoreError, kind.cat)).id)))

  async function isComplete(): Promise<boolean> {
    if (isBusy.value || isLeft())
      return false
    try {
      if (!customer.value)
        await withMask('加载中', prepare)
    }
    catch {
      // Shown by the request layer. Without the customer nobody knows how he gets his goods, and when he has to pay.
      return false
    }
    if (checkAll())
      return true
    await nextTick()
    bringIntoView('.form-row--wrong', TITLE_BAR)
    return false
  }

  /** What is due stays on the customer's account. */
  async function submit(actionKind: number) {
    if (!await isComplete())
      return
    const { due } = amounts.value
    const debt = debtOf(due, { restCode: PAYMENT_TYPE.DEBT }, customer.value?.accountingPeriodDays)
    const header = { ...bill, eraseOddAmount: figure(bill.eraseOddAmount), receivableAmount: due, billPayment: [debt] }
    await send(getBillSaveModel(header, kind.line), actionKind)
  }

  /** The bill stays in progress until the settlement page has saved it. */
  async function settle() {
    if (!await isComplete())
      return
    storage.set(kind.keys.data, toRaw(bill))
    leave(() => navigateTo(`${kind.pages.settlement}?edit=false&submit=true`))
  }

  return proxyRefs({
    kind,
    bill,
    customer,
    errors,
    check,
    sums: computed(() => kind.sums(bill)),
    settled,
    canTypeNumber,
    timeHint,
    canPark: !isCar && !isVisit,
    canApprove: isCar && permissions.approval,
    prepare,
    async setWarehouse(chosen: SelectorOption[]) {
      if (await setWarehouse(chosen))
        storage.set(kind.keys.warehouse, [{ id: bill.warehouseId, name: bill.warehouseName }])
    },
    change,
    canSettle: Boolean(kind.settle) && kind.showsSettlement(bill, { page: 'add' }),
    save: () => submit(billButtons.save.actionKind),
    settle,
    approve: () => submit(billButtons.approval.actionKind),
    back,
  })
}

export type BillForm = NonNullable<ReturnType<typeof useForm>>
