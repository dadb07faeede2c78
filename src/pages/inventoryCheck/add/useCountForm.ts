import type { Count } from '../count'
import type { CountInProgress } from '../useCount'
import type { Grants } from '@/bills/core/permissions'
import type { Rest } from '@/bills/core/versions'
import type { Handler } from '@/bills/header/rows'
import type { SelectorOption } from '@/components/public/pub-selector/choice'
import { cloneDeep, pick } from 'es-toolkit'
import { proxyRefs, ref, shallowRef, toRaw } from 'vue'
import * as api from '@/api/stockTaking'
import { STATES } from '@/bills/core/actions'
import { FROM_APP } from '@/bills/core/sources'
import { takeSaved } from '@/bills/kinds/stock/saved'
import { useSettings } from '@/bills/kinds/stock/settings'
import { useEntering } from '@/bills/kinds/stock/useEntering'
import { CATS } from '@/common/config/bills'
import { askUser } from '@/common/utils/plugin'
import { getDateTime } from '@/common/utils/timer'
import { toast } from '@/common/utils/toast'
import { useFormCheck } from '@/composables/useFormCheck'
import { useLeavePage } from '@/composables/useLeavePage'
import { useMask } from '@/composables/useMask'
import { onLoad } from '@/platform/page-load'
import { useUserStore } from '@/store/user'
import { counts, formSettings } from '../constants'
import { isWhole } from '../count'

export const COUNTED = 0
export const UNCOUNTED = 1
export const EXCLUDED = 2

const NO_LINES = { billDetail: [], entered: [], merged: [], codes: [] }

function blank(): Count {
  const { user } = useUserStore()
  return {
    id: '',
    billCatId: CATS.INVENTORY.id,
    billState: STATES.DRAFT.code,
    isAll: false,
    isAllChs: '局部盘点',
    compareType: '0',
    compareTypeChs: '盘点日期账面库存',
    warehouseId: user.defaultWarehouseId ?? '',
    warehouseName: user.defaultWarehouseName ?? '',
    handledBy: user.employeeId ?? '',
    handledName: user.employeeName ?? '',
    departmentId: user.departmentId ?? '',
    departmentName: user.departmentName ?? '',
    businessTime: getDateTime(),
    ...FROM_APP,
    billDetail: [],
    takingNotBillDetail: [],
    tblActions: {},
  }
}

/** The header of a count that is entered or changed. */
export function useCountForm(working: CountInProgress) {
  const { bill, lines, excluded, change, replace } = working
  const { attempt } = useMask()
  const leavePage = useLeavePage()
  const settings = useSettings(formSettings)
  const savedId = ref('')
  const isFailed = ref(false)
  const grants = shallowRef<Grants>({})
  const tab = ref(COUNTED)
  const isHeadOpen = ref(true)

  async function load() {
    const saved = await attempt(() => api.getDetail(savedId.value))
    isFailed.value = !saved
    if (saved) {
      await takeSaved(counts, saved, leavePage)
      working.open(true)
    }
  }

  onLoad(({ id = '', edit }) => {
    savedId.value = id
    if (id)
      load()
    else if (edit === 'true')
      savedId.value = working.open(true) ? bill.value!.id : ''
    else
      working.open(false, blank)
    // Without an answer the count can still be entered and saved.
    api.create().then(created => grants.value = created?.tblActions ?? {}, failure => console.warn('count', failure))
  })

  const header = () => pick(bill.value ?? blank(), ['warehouseId', 'compareType', 'handledBy', 'departmentId', 'businessTime'])
  const { errors, check, checkAll } = useFormCheck(header, {
    warehouseId: ({ warehouseId }) => warehouseId ? '' : '请选择盘点仓库',
    compareType: ({ compareType }) => String(compareType ?? '') ? '' : '请选择比对对象',
    handledBy: ({ handledBy }) => handledBy ? '' : '请选择经手人',
    departmentId: ({ departmentId }) => departmentId || !settings.value.department ? '' : '请选择部门',
    businessTime: ({ businessTime }) => businessTime ? '' : '请输入盘点日期',
  })

  /** Shows what is wrong, if anything is. */
  function passes(isRight: boolean): boolean {
    if (!isRight) {
      isHeadOpen.value = true
      uni.pageScrollTo({ scrollTop: 0 })
    }
    return isRight
  }

  async function setWarehouse([warehouse]: SelectorOption[]) {
    const { warehouseId: before } = bill.value!
    const chosen = { warehouseId: String(warehouse?.id ?? ''), warehouseName: warehouse?.name ?? '' }
    if (chosen.warehouseId === before)
      return
    if (!before)
      change(chosen)
    else if (!working.holdsGoods() || await askUser({ title: '提示', content: '切换仓库将清空数据，是否切换？' }))
      replace({ ...toRaw(bill.value!), ...cloneDeep(NO_LINES), ...chosen })
  }

  async function setMode([mode]: SelectorOption[]) {
    const isAll = String(mode?.id ?? false)
    if (!mode || isWhole({ isAll }) === isWhole(bill.value!))
      return
    if (isWhole({ isAll }) && !bill.value!.warehouseId)
      return toast('请选择盘点仓库')
    const hasLines = lines.value.length > 0 || excluded.value.length > 0
    const clears = hasLines && await askUser({ title: '提示', content: '是否清空盘点商品？', cancelText: '不清空', confirmText: '清空' })
    change({ ...clears && { ...cloneDeep(NO_LINES), takingNotBillDetail: [] }, isAll, isAllChs: mode.name })
    tab.value = COUNTED
  }

  function takeParked(parked: object) {
    replace({ ...blank(), ...parked })
    tab.value = COUNTED
  }

  const { back, goOn, writing } = useEntering(counts, working)

  return proxyRefs({
    back,
    writing,
    async goOn(rest: Rest<Count>) {
      const isBegun = await goOn(rest)
      if (isBegun)
        tab.value = COUNTED
      return isBegun
    },
    savedId,
    isFailed,
    load,
    settings,
    grants,
    tab,
    isHeadOpen,
    errors,
    hasWarehouse: () => passes(check('warehouseId')),
    isComplete: () => passes(checkAll()),
    setWarehouse,
    setMode,
    setCompareType: ([type]: SelectorOption[]) => change({ compareType: String(type?.id ?? ''), compareTypeChs: type?.name ?? '' }),
    /** If the handler has no department, the count keeps the one that it has. */
    setHandler: (handler: Handler) => change(handler.departmentId ? handler : pick(handler, ['handledBy', 'handledName'])),
    takeParked,
  })
}

export type CountForm = ReturnType<typeof useCountForm>
