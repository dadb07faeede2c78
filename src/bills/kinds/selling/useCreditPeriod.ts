import type { Typed } from '../../settlement/types'
import type { Settlement } from '../../trade/types'
import type { Bill } from '@/api/bill'
import { proxyRefs, ref } from 'vue'
import { quietly } from '@/common/utils/request'
import { useFormCheck } from '@/composables/useFormCheck'
import { figure } from '../../lines/calculation'
import { isBlank } from '../../settlement/rules/amounts'
import { periodOf, withDebt } from '../../settlement/rules/debt'
import { customers } from './customers'
import { ON_ACCOUNT } from './debt'

/** For a settlement page: how long the customer may owe what he doesn't pay now. */
export function useCreditPeriod() {
  const days = ref<Typed>('')
  let agreed: number | undefined
  let isAsked = false

  async function askCustomer(bill: Bill) {
    const customer = await quietly(() => customers.load(customers.of(bill).id))
    agreed = customer.accountingPeriodDays
  }

  function opened(bill: Bill, giveUp: (text: string) => void) {
    days.value = periodOf(bill.billPayment ?? [], ON_ACCOUNT)
    if (!isAsked)
      askCustomer(bill).catch(() => giveUp('获取客户详情失败，请稍后重试'))
    isAsked = true
  }

  /** An empty field means what was agreed with the customer. */
  function fill() {
    if (isBlank(days.value))
      days.value = agreed
  }

  const { errors, check } = useFormCheck(() => ({ days: days.value }), { days: ({ days }) => isBlank(days) ? '请输入账期' : '' })

  function gate(): string {
    fill()
    check('days')
    return errors.days ?? ''
  }

  function complete(settlement: Settlement): Settlement {
    const accountingPeriodDays = figure(days.value ?? '')
    const billPayment = withDebt(settlement.billPayment, settlement.receivableAmount, ON_ACCOUNT, accountingPeriodDays)
    return { ...settlement, accountingPeriodDays, billPayment }
  }

  return proxyRefs({ days, errors, fill, opened, gate, complete })
}
