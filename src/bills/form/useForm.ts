import type { Button } from '../actions/button'
import type { Road } from '../trade/roads'
import type { Gate, PartyRecord, Trade } from '../trade/types'
import type { Bill } from '@/api/bill'
import type { SelectorOption } from '@/components/public/pub-selector/choice'
import { onShow } from '@dcloudio/uni-app'
import { mapValues, omit, pick } from 'es-toolkit'
import { computed, nextTick, proxyRefs, toRaw, watch } from 'vue'
import { navigateTo, redirectTo } from '@/common/utils/navigation'
import { storage } from '@/common/utils/storage'
import { withoutOldDates } from '@/components/business/biz-draft-select/newBill'
import { bringIntoView } from '@/composables/bringIntoView'
import { useFormCheck } from '@/composables/useFormCheck'
import { usePageBack } from '@/composables/usePageBack'
import { useWayOut } from '@/composables/useWayOut'
import { useWrite } from '@/composables/useWrite'
import { useDraft } from '../core/useDraft'
import { passes } from '../trade/gates'
import { queryFor } from '../trade/purpose'
import { sendWhole, useRoads } from '../trade/roads'
import { useHeader } from '../trade/useHeader'
import { useTradePage } from '../trade/useTradePage'

/** What the buttons of the page can do, once the header is complete. */
export interface FormSteps {
  submit: (actionKind: number) => Promise<void>
  /** Opens the settlement page, which saves the bill: until then it stays in progress. `more` is added to the address of that page. */
  settle: (more?: string) => Promise<void>
}

/** What a bill type decides about the last page of a new bill. */
export interface Form<P extends PartyRecord = PartyRecord> {
  /** Fills in what was agreed with the party, once the party's record is loaded. */
  opened?: (bill: Bill, party: P) => void
  /** By field, what is wrong with the header; nothing when it is right. */
  checks: Record<string, (bill: Bill) => string>
  gates?: Gate<P>[]
  /** The last one is the main button. */
  buttons: (bill: Bill) => Button<FormSteps>[]
  /** Adds how the bill is paid, if it is saved without the settlement page. */
  complete?: (bill: Bill, party: P) => Bill
  /** How the bill is saved, if not in the usual way. */
  road?: (bill: Bill) => Road
  mayPark?: (bill: Bill) => boolean
}

/** A new bill is saved whole, and shown as it was stored. */
export const newBillRoad: Road = {
  send: sendWhole,
  after: ({ trade, bill, leave }, { id = bill.id }) => leave(() => redirectTo(`${trade.names.pages.detail}?billId=${id}&isAdd=true`)),
}

/** The header of a new bill, and its save. */
export function useForm<P extends PartyRecord>(trade: Trade<P>, form: Form<P>) {
  const { keys, settlement } = trade.names
  const draft = useDraft(keys.add)
  if (!draft)
    return undefined
  const { bill } = draft
  // The pages before may have stood open overnight. `renewed` only has `businessTime` if the bill was begun on an earlier day: on a
  // bill of today, a past day of delivery was chosen, and stays.
  const renewed = withoutOldDates(bill)
  if ('businessTime' in renewed)
    Object.assign(bill, renewed)
  // This page may stand open overnight, too. The day of delivery may have been chosen here, so it stays.
  onShow(() => Object.assign(bill, pick(withoutOldDates(bill), ['businessTime'])))
  const changed = () => draft.changed()
  watch(() => omit(bill, ['billDetail']), changed, { deep: true })

  const way = useWayOut()
  const writing = useWrite()
  const { isBusy, withMask, attempt } = writing
  const page = useTradePage(trade, { bill: () => bill, way, changed })
  const back = () => isBusy.value || page.back()
  usePageBack(back)

  const header = useHeader(trade, () => bill, withMask, party => form.opened?.(bill, party))
  // The request layer shows a failure, and `isComplete` asks again.
  header.prepare().catch(failure => console.warn('party', failure))

  const objections = computed(() => mapValues(form.checks, objection => objection(bill)))
  const { errors, check, checkAll } = useFormCheck(
    () => objections.value,
    mapValues(form.checks, (_, field) => (found: Record<string, string>) => found[field]),
  )

  async function isComplete(): Promise<boolean> {
    if (isBusy.value || way.isLeft())
      return false
    if (!header.party.value)
      await attempt(header.prepare, '加载中')
    // Without the party nobody knows what was agreed with him.
    if (!header.party.value)
      return false
    if (checkAll())
      return passes(form.gates ?? [], page)
    await nextTick()
    bringIntoView('.form-row--wrong')
    return false
  }

  const send = useRoads(writing)

  const steps: FormSteps = {
    async submit(actionKind) {
      if (!await isComplete() || isBusy.value)
        return
      const whole = form.complete?.(toRaw(bill), header.party.value!) ?? toRaw(bill)
      await send(form.road?.(whole) ?? newBillRoad, { trade, bill: whole, from: 'add', actionKind, leave: way.leave, goOn: next => draft.replace(next) })
    },

    async settle(more) {
      if (!await isComplete())
        return
      storage.set(settlement.key, toRaw(bill))
      way.leave(() => navigateTo(`${settlement.page}?${queryFor('newBill')}${more ? `&${more}` : ''}`))
    },
  }

  async function setWarehouse(chosen: SelectorOption[]) {
    if (await header.setWarehouse(chosen))
      storage.set(keys.warehouse, [{ id: bill.warehouseId, name: bill.warehouseName }])
  }

  return proxyRefs({
    ...page,
    ...header,
    setWarehouse,
    errors,
    check,
    canPark: form.mayPark?.(bill) ?? true,
    buttons: computed(() => form.buttons(bill)),
    tap: (button: Button<FormSteps>) => button.run(steps),
    back,
  })
}

export type BillForm<P extends PartyRecord = PartyRecord> = NonNullable<ReturnType<typeof useForm<P>>>
