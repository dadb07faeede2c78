import type { BillCat } from '@/common/config/bills'
import { ref } from 'vue'
import { getBillNoUpdate } from '../core/category'

/** Whether the tenant lets users type the numbers of bills of this category. False until the server has answered. */
export function useCanTypeNumber(cat: BillCat) {
  const canTypeNumber = ref(false)
  getBillNoUpdate(cat.id).then(allowed => canTypeNumber.value = allowed)
  return canTypeNumber
}
