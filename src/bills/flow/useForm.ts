import type { BillKind } from '../types'
import type { Bill } from '@/api/bill'
import type { Customer } from '@/api/customer'
import type { Employee } from '@/api/employee'
import type { SelectorOption } from '@/components/public/pub-selector/choice'
import { omit } from 'es-toolkit'
import { computed, nextTick, proxyRefs, ref, shallowRef, watch } from 'vue'
import { save } from '@/api/bill'
import { getOne } from '@/api/customer'
import { getBusiSetup } from '@/common/utils/auth'
import { hideLoading, loading } from '@/common/utils/index'
import { goBack, redirectTo } from '@/common/utils/navigation'
import { storage } from '@/common/utils/storage'
import { useFormCheck } from '@/composables/useFormCheck'
import { usePageBack } from '@/composables/usePageBack'
import { useResend } from '@/composables/useResend'
import { useWayOut } from '@/composables/useWayOut'
import { getBillNoUpdate } from '../category'
import { billButtons, PAYMENT_TYPE } from '../kinds/sale/constants'
import { originOf } from '../kinds/sale/origin'
import { getBillSaveModel } from '../lines/saveBody'
import { figure } from '../lines/trade'
import { moveToWarehouse } from '../lines/warehouse'
import { getPageOperPerm, GRANT_KEYS } from '../permissions'
import { bringIntoView } from '../scroll'
import { useDraft } from './useDraft'

/** Days that a customer has to pay, unless something else was agreed. */
const USUAL_PERIOD = 30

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

  const { leave } = useWayOut()
  const isBusy = ref(false)
  /** Whoever leaves while the bill is being saved would never see it. */
  const back = () => isBusy.value || leave(goBack)
  usePageBack(back)

  const { isCar, isVisit } = originOf(bill)
  const settled = kind.settled(bill)
  const permissions = getPageOperPerm(bill.tblActions, GRANT_KEYS.add)
  const { salingBusinessTimeType } = getBusiSetup() ?? {}

  const canTypeNumber = ref(false)
  getBillNoUpdate(kind.cat.id).then(allowed => canTypeNumber.value = allowed)

  const customer = shallowRef<Customer>()
  let preparing: Promise<void> | undefined

  /** What was agreed with the customer stands for all that is still empty. */
  async function takeFromCustomer() {
    const record = await getOne({ id: bill.customerId ?? '' })
    if (isBlank(bill.deliveryMethod)) {
      bill.deliveryMethod = isCar ? 0 : record.deliveryMethod ?? ''
      bill.deliveryMethodName = isCar ? '送货' : record.deliveryMethodChs ?? ''
    }
    bill.expectedDeliveryDate ||= record.expectedDeliveryDate ?? ''
    if (!bill.address) {
      const { address = '', contacter = '', phone = '' } = (record.address ? record : record.customerAddresss?.[0]) ?? {}
      Object.assign(bill, { address, contacter, phone })
    }
    customer.value = record
  }

  /** Asked again when it is needed and the network has failed before. */
  function prepare(): Promise<void> {
    preparing ??= takeFromCustomer().catch((failure) => {
      preparing = undefined
      throw failure
    })
    return preparing
  }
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
    eraseOddAmount: ({ eraseOddAmount: { total, due } }) =>
      (total >= 0 && due < 0) || (total <= 0 && due > 0) ? '抹零前后应收金额须同向' : '',
  })

  async function withMask(title: string, step: () => Promise<void>) {
    isBusy.value = true
    loading(title)
    try {
      await step()
    }
    finally {
      isBusy.value = false
      hideLoading()
    }
  }

  function finish(id: string) {
    draft?.close()
    storage.remove(kind.keys.party)
    storage.remove(kind.keys.warehouse)
    uni.$emit(kind.events.listRefresh)
    leave(() => redirectTo(`${kind.pages.detail}?billId=${id}&isAdd=true`))
  }

  const send = useResend((ignoreError, body: Bill, actionKind: number) =>
    withMask('保存中', async () => finish((await save(body, actionKind, ignoreError, kind.cat)).id)))

  /** What is due stays on the customer's account. */
  async function submit(actionKind: number) {
    if (isBusy.value)
      return
    try {
      if (!customer.value)
        await withMask('加载中', prepare)
    }
    catch {
      // Shown by the request layer. Without the customer nobody knows when he has to pay.
      return
    }
    if (!checkAll()) {
      await nextTick()
      bringIntoView('.form-row--wrong', TITLE_BAR)
      return
    }
    const { due } = amounts.value
    const debt = {
      paymentType: PAYMENT_TYPE.DEBT,
      paymentAmount: due,
      accountingPeriodDays: customer.value?.accountingPeriodDays ?? USUAL_PERIOD,
    }
    const header = { ...bill, eraseOddAmount: figure(bill.eraseOddAmount), receivableAmount: due, billPayment: [debt] }
    await send(getBillSaveModel(header, kind.line), actionKind)
  }

  async function setWarehouse([warehouse]: SelectorOption[]) {
    if (!warehouse || warehouse.id === bill.warehouseId)
      return
    try {
      await withMask('加载中', () => moveToWarehouse(bill, warehouse))
      storage.set(kind.keys.warehouse, [{ id: bill.warehouseId, name: bill.warehouseName }])
    }
    catch (failure) {
      console.warn('warehouse', failure)
    }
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
    timeHint: salingBusinessTimeType === 0 ? '为空则为单据保存时间' : '为空则为单据生效时间',
    canPark: !isCar && !isVisit,
    canApprove: isCar && permissions.approval,
    prepare,
    setWarehouse,
    setHandler([{ id = '', name = '', departmentId = '', departmentName = '' } = {} as Partial<Employee>]: Partial<Employee>[]) {
      Object.assign(bill, { handledBy: id, handledName: name, departmentId, departmentName })
    },
    save: () => submit(billButtons.save.actionKind),
    approve: () => submit(billButtons.approval.actionKind),
    back,
  })
}

export type BillForm = NonNullable<ReturnType<typeof useForm>>
