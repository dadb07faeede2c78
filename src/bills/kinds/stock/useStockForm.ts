import type { Workplace } from './inProgress'
import type { Settings } from './settings'
import type { StockBill, StockLine } from '@/api/stockModel'
import type { BillCat } from '@/common/config/bills'
import { onShow } from '@dcloudio/uni-app'
import { mapValues, omit } from 'es-toolkit'
import { computed, toRaw } from 'vue'
import { billApi } from '@/api/bill'
import { CATS } from '@/common/config/bills'
import { quietly } from '@/common/utils/request'
import { getYearMonthDate } from '@/common/utils/timer'
import { withoutOldDates } from '@/components/business/biz-draft-select/newBill'
import { useArrival } from '@/composables/useArrival'
import { useLatest } from '@/composables/useLatest'
import { useMask } from '@/composables/useMask'
import { useNewDay } from '@/composables/useNewDay'
import { onLoad } from '@/platform/page-load'
import { getPageOperPerm, GRANT_KEYS } from '../../core/permissions'
import { stockOf } from '../../trade/stock'
import { asLoaded, useInProgress } from './inProgress'
import { useSettings } from './settings'
import { useEntering } from './useEntering'

interface StockForm<B, Switch extends string> {
  formSettings: Settings<Switch>
  /** The bill that is shown until the server has issued a new one. */
  blank: () => B
}

/** What `stock-form.vue` needs of its page. */
export interface StockFormPage {
  cat: BillCat
  formSettings: Settings<string>
  bill: StockBill | undefined
  isEdit: boolean
  permissions: ReturnType<typeof getPageOperPerm>
  hasChanges: () => boolean
  holdsGoods: () => boolean
  addGoods: () => void
  back: () => unknown
}

const STOCK = ['bookStockQtyAssist', 'availableStockQty', 'availableStockQtyAssist'] as const

const isFilled = (value: unknown) => Array.isArray(value) ? value.length > 0 : Boolean(value) && typeof value !== 'object'

/** The page where a transfer or a profit/loss bill is entered. */
export function useStockForm<B extends StockBill, Switch extends string>(place: Workplace<B>, { formSettings, blank }: StockForm<B, Switch>) {
  const working = useInProgress(place)
  const { bill, isEdit, change } = working
  const entering = useEntering(place, working)
  const { attempt } = useMask()
  const settings = useSettings(formSettings)
  const { ask } = useLatest()

  onLoad(({ edit }) => {
    working.open(edit === 'true', edit === 'true' ? undefined : blank)
    renewStock()
  })
  useNewDay(renewStock)

  /** Sets fields that the user hasn't entered: a bill that he hasn't touched still counts as untouched. */
  function fill(fields: Partial<B>) {
    const isUntouched = !entering.hasChanges()
    change(fields)
    if (isUntouched)
      change(asLoaded(place, toRaw(bill.value!)))
  }

  // A new bill from an earlier day loses its business time, unless the user has chosen it: the server sets it anew.
  onShow(() => {
    const renewed = isEdit.value ? {} : withoutOldDates(bill.value ?? {})
    if ('businessTime' in renewed)
      fill(renewed as Partial<B>)
  })

  /** Tells whether the bill has its id. What was entered while the server couldn't be reached stays. */
  async function ensureCreated(): Promise<boolean> {
    if (bill.value && !bill.value.id) {
      const created = await attempt(place.create, '单据创建中')
      const entered = Object.entries(toRaw(bill.value)).filter(([, value]) => isFilled(value))
      if (created && !bill.value.id)
        fill({ ...created, ...Object.fromEntries(entered) })
    }
    return Boolean(bill.value?.id)
  }
  useArrival(ensureCreated)

  /** Asks for the stock again if a new bill was begun on an earlier day: goods have moved since. */
  function renewStock(): boolean {
    const { createTime = '' } = bill.value ?? {}
    if (!isEdit.value && working.lines.value.length && createTime < getYearMonthDate())
      refreshStock()
    return true
  }

  /** Asks for the stock of the lines, after a change of warehouse or a long pause. Nobody waits for it: until it comes, they show none. */
  function refreshStock() {
    const { lines, setLines } = working
    const asked = lines.value.map(({ id, goodsId, warehouseId, unitType }) => ({ id, goodsId, warehouseId, unitType }))
    setLines(lines.value.map(line => omit(line, STOCK) as StockLine))
    ask(
      async () => asked.length ? quietly(() => billApi(CATS.SALE).queryGoodsStock(asked)) : null,
      stocks => setLines(lines.value.map(line => ({ ...line, ...stockOf(line, stocks) }))),
    )
  }

  return {
    ...working,
    ...entering,
    cat: place.cat,
    formSettings,
    settings,
    /** A saved bill shows all its fields. */
    shows: computed(() => mapValues(settings.value, isOn => isOn || isEdit.value)),
    permissions: computed(() => getPageOperPerm(bill.value?.tblActions, isEdit.value ? GRANT_KEYS.edit : GRANT_KEYS.add)),
    ensureCreated,
    refreshStock,
  }
}
