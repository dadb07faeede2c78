import type { BatchQuantity } from '@/api/bill'
import type { FinanceEntry, ProfitLossBill } from '@/api/profitLoss'
import type { StockLine } from '@/api/stockModel'
import type { TradeActionKind } from '@/bills/core/actions'
import type { SelectorOption } from '@/components/public/pub-selector/choice'
import { cloneDeep, pick } from 'es-toolkit'
import { computed, proxyRefs, toRaw } from 'vue'
import * as api from '@/api/profitLoss'
import { getCostPrice } from '@/api/stockModel'
import { useFolds } from '@/bills/actions/folds'
import { useActing } from '@/bills/actions/useActing'
import { ACTIONS, STATES } from '@/bills/core/actions'
import { arrivalOf } from '@/bills/core/arrival'
import { FROM_APP } from '@/bills/core/sources'
import { barOf, stepsOf } from '@/bills/kinds/stock/buttons'
import { edited, goodsIdsOf, NO_BATCHES, noteBatches } from '@/bills/kinds/stock/lines'
import { useStockForm } from '@/bills/kinds/stock/useStockForm'
import { hasOtherBatches } from '@/bills/lines/rules'
import { askForBatches } from '@/bills/trade/gates'
import { CATS } from '@/common/config/bills'
import { navigateTo, redirectTo } from '@/common/utils/navigation'
import { announce } from '@/common/utils/news'
import { failureKind } from '@/common/utils/request'
import { toast } from '@/common/utils/toast'
import { useFormCheck } from '@/composables/useFormCheck'
import { useHandOver } from '@/composables/useHandOver'
import { CACHE, detailAddress, formSettings, INACTIVATION, LINE_EDITOR, profitLosses } from '../constants'
import { bearersOf, companyPart, financeOf } from '../finance'
import { saveBody } from '../saveBody'
import { calcByCostPrice, isLoss } from '../utils'

function blank(): ProfitLossBill {
  return { id: '', billCatId: CATS.INVENTORY_PROFIT_LOSS.id, billState: STATES.DRAFT.code, billDetail: [], tblActions: {} }
}

/** A profit/loss bill that is entered or changed, and then saved or made effective. */
export function useProfitLossForm() {
  const form = useStockForm(profitLosses, { formSettings, blank })
  const { bill, lines, isEdit, change, move } = form
  const acting = useActing({
    act: (bills, action, ignoreError) => api.doAction(bills, action, 1, ignoreError),
    read: api.getDetail,
    tells: [CACHE.LIST_REFRESH_KEY],
  })
  const { way, writing: { write, attempt } } = form
  const folds = useFolds({ header: true, goods: true, amounts: false })

  /** The bill was made from a count: its goods, warehouse and handler can't be changed. */
  const isGenerated = computed(() => Boolean(bill.value?.dataSourceId))
  const bearers = computed(() => bearersOf(bill.value ?? {}))

  const { errors, checkAll } = useFormCheck(() => pick(bill.value ?? blank(), ['warehouseId', 'handledName', 'departmentName']), {
    warehouseId: ({ warehouseId }) => warehouseId ? '' : '请选择盘点仓库',
    handledName: () => bill.value?.handledBy ? '' : '请选择经手人',
    departmentName: () => bill.value?.departmentId ? '' : '请选择部门',
  })

  /** Losses give up their batches, which lie in the old warehouse. */
  function setWarehouse([warehouse]: SelectorOption[]) {
    const warehouseId = String(warehouse?.id ?? '')
    if (warehouseId === bill.value!.warehouseId)
      return
    const billDetail = lines.value.map(line => ({ ...line, ...isLoss(line) && NO_BATCHES, warehouseId }))
    move({ warehouseId, warehouseName: warehouse?.name ?? '', billDetail })
    form.refreshStock()
  }

  function addGoods() {
    if (bill.value!.warehouseId)
      navigateTo(`/pages/inventoryProfitLoss/good/select?${form.query.value}`)
    else
      toast('请选择盘点仓库')
  }

  const toEditor = useHandOver(LINE_EDITOR, form.put)

  async function refreshCosts() {
    const costs = await attempt(() => getCostPrice(CATS.INVENTORY_PROFIT_LOSS.baseUrl, lines.value))
    if (!costs)
      return
    const byId = new Map(costs.map(cost => [cost.id, cost]))
    form.setLines(lines.value.map(line => edited({ ...line, ...byId.get(line.id) }, calcByCostPrice)))
  }

  function isSavable(): boolean {
    if (!checkAll()) {
      folds.unfold({ header: true })
      uni.pageScrollTo({ scrollTop: 0 })
      return false
    }
    const hasTwins = goodsIdsOf(lines.value).size < lines.value.length
    const misfit = lines.value.find(hasOtherBatches)
    if (hasTwins)
      toast('部分商品重复')
    else if (misfit)
      askForBatches(misfit, isGenerated.value ? () => folds.unfold({ goods: true }) : toEditor)
    return !hasTwins && !misfit
  }

  function showDetail() {
    form.close()
    way.leave(() => redirectTo(detailAddress(bill.value!.id)))
  }

  /** The bill as it is to be sent, or undefined if it can't be sent yet. */
  async function prepared(): Promise<ProfitLossBill | undefined> {
    if (!await form.ensureCreated() || !isSavable() || !await form.hasNoWaitingGoods(addGoods))
      return undefined
    return { ...saveBody(cloneDeep(toRaw(bill.value!))), ...isEdit.value ? {} : FROM_APP }
  }

  async function submit(action: TradeActionKind, sending: (body: ProfitLossBill) => (ignoreError: boolean) => Promise<unknown>) {
    const body = await prepared()
    if (!body)
      return
    await write<unknown, ProfitLossBill>({
      ...arrivalOf(profitLosses, { bill: body, action, show: showDetail, goOn: form.goOn }),
      send: sending(body),
      done: showDetail,
      tells: [profitLosses.news],
    })
  }

  const save = () => submit(ACTIONS.UPDATE, body => ignoreError => api.save(body, ACTIONS.UPDATE.code, ignoreError))

  /** Saves the bill first. If it can't take effect then, the page goes on with the saved bill. */
  const activate = () => submit(ACTIONS.ACTIVE, (body) => {
    let billNo: string | undefined
    let isWarned = false
    return async (ignoreError) => {
      if (billNo === undefined) {
        const saved = await api.save(body, ACTIONS.UPDATE.code, ignoreError)
        billNo = saved.billNo ?? ''
        form.markSaved(saved)
        announce(profitLosses.news)
      }
      try {
        // If the user has tapped 仍然执行 at a warning about the save, he must still see the warnings about making the bill effective.
        await api.doAction([{ billId: body.id, billNo }], ACTIONS.ACTIVE.subUrl, 1, isWarned && ignoreError)
      }
      catch (failure) {
        isWarned ||= failureKind(failure) === 'refusal'
        throw failure
      }
    }
  })

  const step = stepsOf(acting, () => bill.value!, showDetail)
  const saveButton = { ...ACTIONS.UPDATE, run: save }

  const bar = computed(() => {
    const may = form.permissions.value
    return bill.value?.billState === STATES.VALID.code
      ? barOf(may.inactive && step(INACTIVATION))
      // A new bill gets its grants together with its id. Until then it can be saved all the same: `save` asks for the id first.
      : barOf((may.update || !bill.value?.id) && saveButton, may.active && { ...ACTIONS.ACTIVE, run: activate })
  })

  return proxyRefs({
    ...form,
    folds,
    errors,
    isGenerated,
    bearers,
    companyAmount: computed(() => companyPart(financeOf(lines.value, bearers.value))),
    saveButton,
    bar,
    setWarehouse,
    setBearers: (gainLossFinance: FinanceEntry[]) => change({ gainLossFinance: cloneDeep(gainLossFinance) }),
    setBatches: (line: StockLine, batches: BatchQuantity[]) => form.put([edited(line, copy => noteBatches(copy, batches))]),
    addGoods,
    openLine: (line: StockLine) => isGenerated.value || toEditor(line),
    refreshCosts,
    takeParked(parked: object) {
      form.replace({ ...blank(), ...parked })
      // The stock may have changed since the bill was parked.
      form.refreshStock()
    },
  })
}
