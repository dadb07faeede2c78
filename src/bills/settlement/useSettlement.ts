import type { Named, Section, SettlementForm, SettlementSpec } from './types'
import type { Num, PaymentLine } from '@/api/bill'
import { cloneDeep, isEqual } from 'es-toolkit'
import { computed, nextTick, proxyRefs, ref, shallowRef, watch } from 'vue'
import { toast } from '@/common/utils/toast'
import { bringIntoView } from '@/composables/bringIntoView'
import { totalOf } from './rules/amounts'
import { restore, settle } from './rules/form'
import { useBalance } from './useBalance'

export interface SettlementProps<Out> {
  spec: SettlementSpec<Out>
  billId: string
  /** Who pays or is paid. The `id` may be empty until the party is known. */
  party: Named
  /** The amount to settle. */
  receivable: number
  /** The payment lines as the bill has them, without what the user is changing in the form. */
  lines: PaymentLine[]
  /** The odd amount of the bill, for a form with an "erase" section. */
  odd?: Num
}

function unusedText(section: Section, { rows, unit }: SettlementForm['parts'][number]): string | undefined {
  return section.is === 'offset' && unit && !totalOf(rows) ? section.offset.unit?.unused : undefined
}

/** The form in which a bill is paid in several ways at once. `change` gets the payments whenever they change. */
export function useSettlement<Out>(props: SettlementProps<Out>, change: (out: Out) => void) {
  const { sections } = props.spec
  const balances = sections.map(section => 'balance' in section && section.balance
    ? useBalance(section.balance, () => ({ billId: props.billId, comegoId: props.party.id }))
    : undefined)

  const stored = shallowRef<PaymentLine[]>([])
  const restored = () => restore(stored.value, sections, props.spec, props.odd)
  const form = ref<SettlementForm>(restored())

  watch(() => props.lines, (lines) => {
    // A page that redraws passes the same lines again: that must not undo what the user has entered since.
    if (!lines.length || isEqual(lines, stored.value))
      return
    stored.value = cloneDeep(lines)
    form.value = restored()
  }, { immediate: true, deep: true })

  const settled = computed(() => settle(form.value, sections, props.spec, {
    due: props.receivable,
    stored: stored.value,
    balances: balances.map(balance => balance?.usable),
  }))

  watch(() => settled.value.out, (out, before) => {
    if (!isEqual(out, before))
      change(out)
  })

  const isAsked = ref(false)

  /** The errors of a section, by field. While its balance is still being read there are none, unless the user has tried to go on. */
  function errorsOf(section: number): Record<string, string> {
    if (balances[section]?.isLoading && !isAsked.value)
      return {}
    return Object.fromEntries(settled.value.errors.filter(error => error.section === section).map(({ field, text }) => [field, text]))
  }

  /** Whether all is well; otherwise the user sees what isn't. */
  function validate(): boolean {
    const title = sections.map((section, index) => unusedText(section, form.value.parts[index])).find(Boolean)
    if (title) {
      toast(title)
      return false
    }
    const { errors: flaws, boundText } = settled.value
    if (!flaws.length && !(boundText && props.spec.boundBlocks))
      return true
    isAsked.value = true
    nextTick(() => bringIntoView('.settlement-flaw'))
    return false
  }

  /** Whether the form holds anything else than what was stored. */
  const isChanged = () => !isEqual(form.value, restored())

  return proxyRefs({ sections, balances, form, settled, errorsOf, validate, isChanged })
}
