import type { HelpItem } from '../help'
import type { Layout } from '../usePersonalSetup'
import { getTenantId } from '@/common/utils/auth'
import { numberedHelp } from '../help'

/** A figure of a block, by its field in the report's totals. */
export interface Count {
  name: string
  field: string
  meaning: string
  prefix?: string
  suffix?: string
  /** With thousands separators. */
  format?: boolean
  subField?: string
  subSuffix?: string
}

export interface Block {
  code: string
  name: string
  apiCode: string
  disabled: boolean
  counts: Count[]
  tipContent: string
  /** A curve and columns over time. */
  series?: { name: string, field: string }[]
  /** What the sales have brought in, the total first. */
  receipts?: Count[]
  /** A pie of the report's rows or, with `slices`, of these totals. */
  pie?: { title: string, slices?: { name: string, field: string }[] }
  rings?: Count[]
  /** The largest rows as bars. Several titles become tabs, each for the rows whose `rowDataType` is its index. */
  topFive?: { titles: string[], label: string, value: string }
}

function money(name: string, field: string, meaning: string, subField?: string): Count {
  return { name, field, meaning, prefix: '￥', format: true, ...subField && { subField, subSuffix: '单' } }
}

function plain(name: string, field: string, meaning: string, suffix?: string): Count {
  return { name, field, meaning, suffix }
}

function block(code: string, name: string, report: string, content: Omit<Block, 'code' | 'name' | 'apiCode' | 'disabled' | 'tipContent'>): Block {
  const { counts, receipts = [], rings = [] } = content
  // The label "员工待徼款" keeps its old wrong character; the help has the right one.
  const help = [...counts, ...receipts, ...rings].map(({ name, meaning }): HelpItem => [name.replace('待徼', '待缴'), meaning])
  return { code, name, apiCode: `report.databoart.${report}`, disabled: false, tipContent: numberedHelp(help), ...content }
}

const AS_IN_PROFIT = '与利润表中的同名项目一致'

export const settingConfig: Block[] = [
  block('saling', '销售数据', 'saling', {
    counts: [
      money('销售额', 'amount', '销售单的销售金额合计', 'billNums'),
      money('销售退货额', 'returnAmount', '销售单中的退货金额 + 销售退货单的金额', 'billNumsReturn'),
      money('销售净额', 'amountNet', '销售额 - 销售退货额', 'billNumsNet'),
      money('商品销售成本', 'costAmount', '销售单的成本 - 销售退货单的成本'),
      money('毛利净值', 'grossProfitAmount', '销售净额 - 商品销售成本'),
      plain('毛利率', 'grossProfitRate', '毛利净值 / 销售净额 × 100%', '%'),
    ],
    series: [{ name: '销售额(元)', field: 'amount' }, { name: '净销售额(元)', field: 'amountNet' }],
    receipts: [
      money('销售收款总额', 'receiptAmount', '销售业务收到的现款合计'),
      money('销售直接收款', 'receiptAmountDirect', '开销售单时直接收到的现款'),
      money('收欠款', 'receiptAmountHistory', '收款单收回客户欠款的现款'),
      money('收预收款', 'receiptAmountAdvance', '预收款单收到的现款'),
    ],
  }),
  block('visit', '拜访情况', 'customer.visit', {
    counts: [
      plain('拜访次数', 'visitNum', '拜访签到的次数', '次'),
      plain('拜访客户数', 'visitCustomerNum', '有签到记录的客户数'),
      plain('访销开单', 'visitBillNum', '期间内访销单据的数量', '单'),
      money('访销开单金额', 'visitBillAmount', '期间内访销单据的金额'),
      plain('车销开单', 'carBillNum', '期间内车销单据的数量', '单'),
      money('车销开单金额', 'carBillAmount', '期间内车销单据的金额'),
      plain('拜访开单率', 'visitBillRatio', '(访销开单 + 车销开单) / 拜访次数 × 100%', '%'),
      plain('拜访销售占比', 'visitBillAmountRatio', '(访销开单金额 + 车销开单金额) / 同期销售净额 × 100%', '%'),
    ],
  }),
  block('purchase', '采购数据', 'purchase', {
    counts: [
      money('采购额', 'amountTotal', '采购金额 - 返利分摊金额', 'billNums'),
      money('采购退货额', 'amountTotalReturn', '采购单中的退货金额 + 采购退货单的金额', 'billNumsReturn'),
      money('采购净额', 'amountTotalNet', '采购额 - 采购退货额', 'billNumsNet'),
      plain('采购销售比', 'purchaseRatio', '采购净额 / 同期销售净额'),
    ],
    series: [{ name: '采购额（元）', field: 'amountTotal' }, { name: '采购净额（元）', field: 'amountTotalNet' }],
  }),
  block('stock', '库存情况', 'stock', {
    counts: [
      money('库存金额', 'amount', '期末库存的成本金额'),
      { ...plain('销售库存比', 'ratioSaling', '销售净额 / 期初与期末库存金额的平均值'), format: true },
      money('入库金额', 'amountIn', '期间内入库的成本金额'),
      money('出库金额', 'amountOut', '期间内出库的成本金额'),
    ],
    pie: { title: '库存分布' },
  }),
  block('fund', '资金情况', 'fund', {
    counts: [
      money('资金余额', 'balance', '所有资金账户的当前余额'),
      money('现金', 'balanceCash', '现金账户的当前余额'),
      money('银行存款', 'balanceBankAcct', '银行账户的当前余额'),
      money('员工待徼款', 'balanceEmp', '员工账户的当前余额'),
      money('收入金额', 'amountReceipt', '期间内所有账户的收入'),
      money('支出金额', 'amountPaid', '期间内所有账户的支出'),
    ],
    pie: {
      title: '资金分布',
      slices: [{ name: '银行存款', field: 'balanceBankAcct' }, { name: '员工待缴', field: 'balanceEmp' }, { name: '现金', field: 'balanceCash' }],
    },
  }),
  block('costprice', '成本费用情况', 'costprice', {
    counts: [money('成本费用总额', 'feeTotal', '主营业务成本 + 全部费用')],
    rings: [
      money('主营业务成本', 'feeMainBusi', AS_IN_PROFIT),
      money('销售费用', 'feeSaling', AS_IN_PROFIT),
      money('配送费用', 'feeDelivery', AS_IN_PROFIT),
      money('仓储费用', 'feeStock', AS_IN_PROFIT),
      money('后勤费用', 'feeLogistics', AS_IN_PROFIT),
    ],
    topFive: { titles: ['排名前五的费用项'], label: 'feeName', value: 'feeTotal' },
  }),
  block('receivable', '应收账款', 'fin.receivable', {
    counts: [
      money('应收账款余额', 'balance', '期末的应收账款余额'),
      plain('周转率', 'turnoverRate', '销售净额 / 期初与期末应收账款的平均值'),
      money('本期应收账款增加', 'balanceAddDura', '期间内新增的应收账款'),
      plain('占销售比率', 'ralativeToSalingRate', '本期应收账款增加 / 同期销售净额 × 100%', '%'),
      money('本期应收账款减少', 'balanceReduceDura', '期间内收回的应收账款'),
      money('应收账款变动', 'balanceChange', '期末应收账款 - 期初应收账款'),
    ],
    topFive: { titles: ['欠款前五的客户', '欠款前五的业务员'], label: 'axisLabel', value: 'balance' },
  }),
  block('payable', '应付账款', 'fin.payable', {
    counts: [
      money('应付账款余额', 'payablesBalance', '期末的应付账款余额'),
      money('本期应付账款增加', 'addAmount', '期间内新增的应付账款'),
      money('本期应付账款减少', 'reduceAmount', '期间内支付的应付账款'),
    ],
    topFive: { titles: ['欠款前五的供应商'], label: 'axisLabel', value: 'payablesBalance' },
  }),
]

export function dashboardLayout(): Layout<Block> {
  return { code: `APP_REPORT_DASHBOARD_${getTenantId()}`, defaults: settingConfig, key: 'code', flag: 'disabled', event: 'dashboardConfigRerefsh' }
}
