import type { Shown } from '../../line-editor/useLineRows'
import type { StockRules } from './lines'
import type { StockLine } from '@/api/stockModel'
import type { HandOver } from '@/composables/useHandOver'
import type { Address } from '@/composables/useListPage'
import { cloneDeep } from 'es-toolkit'
import { proxyRefs, ref, shallowRef, toRaw } from 'vue'
import { storage } from '@/common/utils/storage'
import { toast } from '@/common/utils/toast'
import { useHandedOver } from '@/composables/useHandOver'
import { useLeavePage } from '@/composables/useLeavePage'
import { useWayOut } from '@/composables/useWayOut'
import { onLoad } from '@/platform/page-load'
import { useLineRows } from '../../line-editor/useLineRows'
import { isNonZero, isTyped } from './lines'

export type EditorRow = Shown<{ line: StockLine }>

interface StockEditing {
  from: HandOver<StockLine, StockLine[]>
  rules: () => StockRules
  /** Whether the address asks for new lines of a goods, and not for changes to a line. */
  isAdd: (address: Address) => boolean
  /** What is wrong with a field, as the user reads it. */
  objectionTo?: (field: string, line: StockLine) => string
  /** The fields that must be right. */
  fields?: string[]
  /** Whether a row goes on the bill. */
  keeps?: (line: StockLine) => boolean
}

export function quantityObjection(line: StockLine): string {
  if (!isTyped(line))
    return '请输入数量'
  return isNonZero(line) ? '' : '数量不能为0'
}

/** The page where the lines of one goods are entered in full. Whoever goes back changes nothing. */
export function useStockEditor({ from, rules, isAdd: asksForNew, objectionTo = () => '', fields = [], keeps = () => true }: StockEditing) {
  const { leave, back, giveUp } = useWayOut()
  const closePage = useLeavePage()
  const { given, answer } = useHandedOver(from)
  storage.remove(from.key)

  const goods = shallowRef(given)
  const isAdd = ref(false)
  const kept = (rows: { line: StockLine }[]) => rows.map(({ line }) => line).filter(keeps)

  const { add, confirm, ...editor } = useLineRows<{ line: StockLine }>({
    fields,
    objectionTo: (field, { line }) => objectionTo(field, line),
    nameless: rows => kept(rows).filter(({ id }) => !id),
  })

  function addRow() {
    add({ line: { ...cloneDeep(goods.value!), id: '', remarks: '', unitQuantity: '', quantity: '', unitAssist: '' } })
  }

  onLoad((address) => {
    isAdd.value = asksForNew(address)
    if (!given)
      giveUp('页面参数错误，未获取到商品信息')
    else if (isAdd.value)
      addRow()
    else
      add({ line: cloneDeep(given) })
  })

  function handBack(rows: { line: StockLine }[]) {
    leave(() => {
      const entered = kept(toRaw(rows))
      answer(entered)
      // If no line has a quantity, the bill stays as it was: the toast says why.
      if (!entered.length)
        toast(quantityObjection(rows[0].line))
      closePage()
    })
  }

  return proxyRefs({ ...editor, goods, isAdd, rules, addRow, confirm: () => confirm(handBack), back })
}

export type StockEditor = ReturnType<typeof useStockEditor>
