import { once } from 'es-toolkit'
import { added } from './catalog'

export interface DictItem {
  dictCode: string
  itemValue: string
  itemText: string
  status: number
  sortValue: number
  isDefault: boolean
}

/** The first entry is the default. A disabled one can't be chosen any more, but old records still show its text. */
export function dictionary(dictCode: string, entries: [value: number | string, text: string, use?: 'disabled'][]): DictItem[] {
  return entries.map(([value, itemText, use], index) => ({
    dictCode,
    itemValue: String(value),
    itemText,
    status: use ? 0 : 1,
    sortValue: index + 1,
    isDefault: index === 0,
  }))
}

const shared: DictItem[] = [
  dictionary('bill_state', [[0, '已保存'], [6, '已审核'], [3, '已生效'], [4, '已红冲'], [5, '红冲单'], [10, '已作废']]),
  dictionary('query_date_type', [[10, '业务日期'], [15, '创建日期'], [20, '生效日期'], [30, '作废日期'], [35, '红冲日期'], [40, '修改日期'], [66, '审核日期']]),
  dictionary('date_query_range', [[10, '今日'], [50, '昨天'], [45, '本周'], [46, '上周'], [20, '本月'], [40, '上月'], [55, '近30天'], [90, '不限'], [99, '自定义']]),
  dictionary('query_type', [[10, '全部'], [20, '常购商品'], [30, '有库存商品']]),
  dictionary('delivery_method', [[0, '送货'], [1, '自提'], [2, '货运'], [3, '邮寄', 'disabled']]),
  dictionary('expected_delivery_date_type', [[4, '次日送达'], [1, '当日送达'], [2, '按配送线路'], [3, '与客户约定']]),
  dictionary('settlement_method', [[0, '现金'], [1, '账期'], [2, '月结']]),
  dictionary('price_order_kind', [[0, '最近售价优先'], [1, '价格类型优先']]),
  dictionary('settle_state_type', [[0, '未结清'], [1, '部分结算'], [2, '已结清']]),
  dictionary('payment_type', [[0, '资金账户'], [1, '业务员代收'], [2, '挂账']]),
  dictionary('saling_data_source_type', [[20, 'PC录入'], [25, 'APP录入'], [26, '车销'], [27, '访销'], [28, '定品定量订单'], [29, '专款专用订单'], [31, '普通订单'], [45, '配送单生成'], [55, '定期陈列'], [65, '市场活动协议'], [70, '订单销售单调入'], [71, '销售单调入'], [72, '系统生成']]),
  dictionary('purchase_data_source_type', [[20, 'PC录入'], [25, 'APP录入'], [51, '采购订单调入'], [70, '采购单退货'], [71, '智能补货'], [72, '系统生成']]),
  dictionary('busi_type', [[0, '定品定量'], [1, '专款专用'], [2, '普通订单']]),
  dictionary('customer_overrun_rule', [[0, '允许继续开单'], [1, '提示后可继续'], [2, '禁止开单']]),
  dictionary('current_view_receivable_bill_cat', [[5, '销售单'], [6, '销售退货单'], [25, '应收调整单']]),
  dictionary('current_view_finance_fund_account_bill_cat', [[5, '销售单'], [34, '收款单'], [2, '预收款']]),
  dictionary('comego_type', [[1, '客户'], [2, '供应商'], [3, '其他往来单位']]),
  dictionary('fin_receipt_payment_type', [[0, '收客户欠款'], [1, '收供应商现金返利'], [2, '收保证金'], [3, '收借入资金'], [4, '收其他应收'], [5, '其他收款'], [6, '收投入资本']]),
  dictionary('delivery_status', [[0, '未配送'], [1, '配送中'], [2, '已配送'], [3, '部分配送']]),
  dictionary('picking_task_status', [[1, '待分配'], [2, '待拣货'], [3, '拣货中'], [4, '已拣货']]),
].flat()

const keyOf = (code: string, value: unknown) => `${code}/${value}`

/** Put together when it is first asked for: the areas have added theirs by then. */
const allEntries = once(() => new Map([...shared, ...added('dictionaries').flat(2)].map(item => [keyOf(item.dictCode, item.itemValue), item])))

export function dictionaries(): DictItem[] {
  return [...allEntries().values()]
}

export function entriesOf(code: string): DictItem[] {
  return dictionaries().filter(({ dictCode }) => dictCode === code)
}

export function dictText(code: string, value: unknown): string | undefined {
  return allEntries().get(keyOf(code, value))?.itemText
}

export interface RowButton {
  code: number
  label: string
  iconColor?: string
}

const sharedButtons: RowButton[] = [
  { code: 42, label: '生效' },
  { code: 94, label: '结算生效' },
  { code: 50, label: '审核' },
  { code: 52, label: '取消审核' },
  { code: 44, label: '取消生效' },
  { code: 103, label: '手动完结' },
  { code: 108, label: '取消完结' },
  { code: 35, label: '作废' },
]

/** The buttons of list rows, in the order in which a row shows them. */
export function rowButtons(): RowButton[] {
  return [...new Map([...sharedButtons, ...added('rowButtons').flat()].map(button => [button.code, button])).values()]
}
