import type { DispatchBill } from '@/api/dispatch'
import type { StockLine } from '@/api/stockModel'
import type { TradeActionKind } from '@/bills/core/actions'
import type { SelectorOption } from '@/components/public/pub-selector/choice'
import { cloneDeep, pick } from 'es-toolkit'
import { computed, proxyRefs, ref, toRaw } from 'vue'
import { getGoodsComplete } from '@/api/bill'
import * as api from '@/api/dispatch'
import { ACTIONS, STATES } from '@/bills/core/actions'
import { arrivalOf } from '@/bills/core/arrival'
import { ENTERED } from '@/bills/core/sources'
import { offered } from '@/bills/kinds/stock/buttons'
import { NO_BATCHES } from '@/bills/kinds/stock/lines'
import { useStockForm } from '@/bills/kinds/stock/useStockForm'
import { hasOtherBatches } from '@/bills/lines/rules'
import { askForBatches } from '@/bills/trade/gates'
import { CATS } from '@/common/config/bills'
import { navigateTo, redirectTo } from '@/common/utils/navigation'
import { askUser } from '@/common/utils/plugin'
import { toast } from '@/common/utils/toast'
import { useFormCheck } from '@/composables/useFormCheck'
import { useHandOver } from '@/composables/useHandOver'
import { onLoad } from '@/platform/page-load'
import { detailAddress, formSettings, LINE_EDITOR, transfers } from '../constants'
import { saveBody } from '../saveBody'
import { CHANGED_PRICE, repriced, SAME_PRICE } from '../utils'

function blank(): DispatchBill {
  return { id: '', billCatId: CATS.DISPATCH.id, billState: STATES.DRAFT.code, allocateType: SAME_PRICE, billDetail: [], tblActions: {} }
}

const CHECKED = ['outWarehouseId', 'inWarehouseId', 'handledName', 'departmentName'] as const

/** A transfer that is entered or changed, and then saved or sent. */
export function useTransferForm() {
  const form = useStockForm(transfers, { formSettings, blank })
  const { way, writing: { write, attempt }, bill, lines, isEdit, move } = form
  const isHeadOpen = ref(true)
  let origin = 'detail'

  onLoad(({ from }) => {
    origin = from ?? origin
  })

  const { errors, check, checkAll } = useFormCheck(() => pick(bill.value ?? blank(), CHECKED), {
    outWarehouseId: ({ outWarehouseId }) => outWarehouseId ? '' : '请选择调出仓库',
    inWarehouseId: ({ inWarehouseId }) => inWarehouseId ? '' : '请选择调入仓库',
    handledName: () => bill.value?.handledBy ? '' : '请选择经手人',
    departmentName: () => bill.value?.departmentId ? '' : '请选择部门',
  })

  function passes(isRight: boolean): boolean {
    if (!isRight && !isHeadOpen.value)
      toast('请检查必填信息')
    if (!isRight)
      uni.pageScrollTo({ scrollTop: 0 })
    return isRight
  }

  function setOutWarehouse([warehouse]: SelectorOption[]) {
    const outWarehouseId = String(warehouse?.id ?? '')
    if (outWarehouseId && outWarehouseId === bill.value!.inWarehouseId)
      return toast('调出仓库不能与调入仓库相同')
    if (outWarehouseId === bill.value!.outWarehouseId)
      return
    const billDetail = lines.value.map(line => ({ ...line, ...NO_BATCHES, warehouseId: outWarehouseId }))
    move({ outWarehouseId, outWarehouseName: warehouse?.name ?? '', billDetail })
    form.refreshStock()
  }

  /** The header changes together with the prices, or not at all. */
  async function reprice(fields: Partial<DispatchBill>, what: string) {
    if (!lines.value.length)
      return move(fields)
    if (!await askUser({ title: '提示', content: `更换${what}，将会根据仓库取价配置重新取价，确认继续？` }))
      return
    const { id: billId, inWarehouseId, allocateType } = { ...bill.value!, ...fields }
    const goodsInfo = lines.value.map(line => ({ ...pick(line, ['id', 'goodsId', 'warehouseId', 'unitQuantity', 'unitType', 'unitConvert']), inWarehouseId }))
    await attempt(async () => {
      const offers = await getGoodsComplete({ billCatId: CATS.DISPATCH.id, billId, goodsInfo }, CATS.DISPATCH)
      move({ ...fields, billDetail: offers?.length ? repriced(lines.value, offers, allocateType) : lines.value })
    })
  }

  function setInWarehouse([warehouse]: SelectorOption[]) {
    const inWarehouseId = String(warehouse?.id ?? '')
    if (inWarehouseId && inWarehouseId === bill.value!.outWarehouseId)
      toast('调入仓库不能与调出仓库相同')
    else if (inWarehouseId !== bill.value!.inWarehouseId)
      reprice({ inWarehouseId, inWarehouseName: warehouse?.name ?? '' }, '调入仓库')
  }

  function setType(allocateType: number) {
    if (allocateType !== bill.value!.allocateType)
      reprice({ allocateType }, '调拨类型')
  }

  async function clear() {
    if (await askUser({ title: '提示', content: '操作不可逆，确定删除所有已选调拨商品吗？' }))
      form.setLines([])
  }

  function addGoods() {
    if (passes([check('outWarehouseId'), check('inWarehouseId')].every(Boolean)))
      navigateTo(`/pages/dispatch/goods/select?${form.query.value}`)
  }

  const toEditor = useHandOver(LINE_EDITOR, form.put)
  const openLine = (line: StockLine) => toEditor(line, `allocateType=${bill.value!.allocateType}`)

  const lacksPrices = () => bill.value!.allocateType === CHANGED_PRICE && lines.value.some(({ unitPrice, unitAmount }) => unitPrice === '' || unitAmount === '')

  async function save(action: TradeActionKind) {
    if (!await form.ensureCreated() || !passes(checkAll()))
      return
    if (lacksPrices())
      return toast('请输入调拨价或调拨金额')
    const misfit = lines.value.find(hasOtherBatches)
    if (misfit)
      return askForBatches(misfit, openLine)
    if (!await form.hasNoWaitingGoods(addGoods))
      return
    const sent = cloneDeep(toRaw(bill.value!))
    const body = { ...saveBody(sent), ...isEdit.value ? {} : { dataSourceType: ENTERED.APP } }
    function show() {
      form.close()
      if (isEdit.value && origin === 'detail')
        way.back()
      else
        way.leave(() => redirectTo(detailAddress(sent.id)))
    }
    await write<unknown, DispatchBill>({
      ...arrivalOf(transfers, { bill: sent, action, show, goOn: form.goOn }),
      send: ignoreError => api.save(body, action.code, ignoreError),
      done: show,
      tells: [transfers.news],
    })
  }

  const saving = (action: TradeActionKind) => ({ ...action, run: () => save(action) })

  const saves = computed(() => {
    const { send_out: maySend, send_and_take: mayReceive } = form.permissions.value
    return offered(
      saving(ACTIONS.UPDATE),
      maySend && saving(ACTIONS.SEND_OUT),
      mayReceive && saving(ACTIONS.SEND_AND_TAKE),
    )
  })

  return proxyRefs({
    ...form,
    errors,
    isHeadOpen,
    saves,
    setOutWarehouse,
    setInWarehouse,
    setType,
    clear,
    addGoods,
    openLine,
    takeParked(parked: object) {
      form.replace({ ...blank(), ...parked, allocateType: SAME_PRICE })
      // The stock may have changed since the bill was parked.
      form.refreshStock()
    },
  })
}
