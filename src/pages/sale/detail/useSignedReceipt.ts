import type { Bill } from '@/api/bill'
import type { Button } from '@/bills/actions/button'
import type { DetailPage } from '@/bills/detail/useDetail'
import { ref } from 'vue'
import { saveReceipt } from '@/api/bill'
import { toast } from '@/common/utils/toast'
import { useWrite } from '@/composables/useWrite'

/** The numbers of the papers that the customer has signed, which are noted on a sale that is in effect. */
export function useSignedReceipt() {
  const { write } = useWrite()
  const typed = ref('')

  /** What was typed and not sent yet outlives a reload. */
  function follow(bill?: Bill, before?: Bill) {
    if (typed.value === (before?.receipt ?? ''))
      typed.value = bill?.receipt ?? ''
  }

  function keep({ bill, take }: DetailPage) {
    const receipt = typed.value
    return write({
      record: bill.id,
      send: () => saveReceipt({ id: bill.id, receipt }),
      repeats: true,
      done() {
        take({ ...bill, receipt })
        toast('保存成功')
      },
    })
  }

  const button: Button<DetailPage> = { text: '保存回执', icon: 'save', run: keep }

  return { typed, follow, button }
}
