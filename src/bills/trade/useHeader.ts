import type { BillKind } from '../core/types'
import type { useMask } from '../core/useMask'
import type { Bill } from '@/api/bill'
import type { Customer } from '@/api/customer'
import type { SelectorOption } from '@/components/public/pub-selector/choice'
import { shallowRef } from 'vue'
import { getOne } from '@/api/customer'
import { getBusiSetup } from '@/common/utils/auth'
import { useTypedNumber } from '../header/useTypedNumber'
import { moveToWarehouse } from './warehouse'

/** Tells what an empty business time stands for. */
export function businessTimeHint(): string {
  return getBusiSetup()?.salingBusinessTimeType === 0 ? '为空则为单据保存时间' : '为空则为单据生效时间'
}

/** The header of a bill that is being filled in, on whichever page. */
export function useHeader(
  kind: BillKind,
  bill: () => Bill,
  withMask: ReturnType<typeof useMask>['withMask'],
  agreed: (customer: Customer) => void = () => {},
) {
  const canTypeNumber = useTypedNumber(kind.cat)

  const customer = shallowRef<Customer>()
  let preparing: Promise<void> | undefined
  let askedFor = ''

  async function loadCustomer(id: string) {
    const record = await getOne({ id })
    // Another customer may have taken his place in the meantime.
    if (bill().customerId !== id)
      return
    agreed(record)
    customer.value = record
  }

  /** Asked again when it is needed and the network has failed before. */
  function prepare(): Promise<void> {
    const { customerId = '' } = bill()
    if (customerId !== askedFor)
      preparing = undefined
    askedFor = customerId
    preparing ??= loadCustomer(customerId).catch((failure) => {
      preparing = undefined
      throw failure
    })
    return preparing
  }

  /** Tells whether the goods come from another warehouse now. */
  async function setWarehouse([warehouse]: SelectorOption[]): Promise<boolean> {
    if (!warehouse || warehouse.id === bill().warehouseId)
      return false
    try {
      await withMask('加载中', () => moveToWarehouse(bill(), warehouse))
      return true
    }
    catch (failure) {
      // Shown by the request layer.
      console.warn('warehouse', failure)
      return false
    }
  }

  function change(fields: Partial<Bill>) {
    Object.assign(bill(), fields)
  }

  return { canTypeNumber, customer, timeHint: businessTimeHint(), prepare, setWarehouse, change }
}
