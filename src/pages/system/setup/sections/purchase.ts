import { defineSection, STRICT } from '../section'

export const purchase = defineSection({
  name: '采购设置',
  anchor: 'purchase',
  defaults: {
    controlStrictPurchaseGoods: false,
    allowSettlePurchase: false,
    dailySaleDays: '',
    isShowFreightAlightingFeeShare: false,
    isOpenFreightAlightingFeeShare: false,
    shareType: 1,
    arrivalDateDays: '',
    overdueDateDays: '',
    isOpenPurchaseReceive: false,
    purchaseReturnReason: '',
  },
  fields: [
    {
      question: '有关联品牌的供应商选择商品时，您希望',
      help: '若供应商对应品牌为空，不控制品牌。',
      key: 'controlStrictPurchaseGoods',
      options: STRICT,
    },
    { question: '若您允许采购单上进行结算，请勾选', key: 'allowSettlePurchase', tick: '采购单允许结算' },
    {
      question: '智能补货商品日均销量，您希望根据',
      help: '统计商品「天数」内已审核、已生效的销售单，来计算日均销量。',
      entries: [{ key: 'dailySaleDays', before: '(近) 天数', after: '统计', kind: 'text' }],
    },
    { question: '若您希望采购单上能录入运费、下车费', key: 'isShowFreightAlightingFeeShare', tick: '展示运费、下车费' },
    {
      question: '若您希望运费、下车费参与成本分摊，请勾选',
      help: '开启运费、下车费分摊，会将运费、下车费按规则分摊至商品成本中; 未开启运费、下车费分摊，单据生效后自动生成费用单。',
      key: 'isOpenFreightAlightingFeeShare',
      tick: '开启运费、下车费分摊',
      needs: ['isShowFreightAlightingFeeShare'],
    },
    {
      question: '系统分摊方式、请选择',
      key: 'shareType',
      options: [{ value: 1, label: '按商品重量' }, { value: 2, label: '按商品金额' }, { value: 3, label: '按商品资料' }],
      needs: ['isShowFreightAlightingFeeShare', 'isOpenFreightAlightingFeeShare'],
    },
    {
      question: '订单计划到货日期设置，您希望默认',
      help: '若未指定日期，则订单计划到货日期为生效后「x」天',
      entries: [{ key: 'arrivalDateDays', before: '订单生效后', after: '天', kind: 'text' }],
    },
    {
      question: '订单计划逾期日期设置，您希望默认',
      help: '若未指定日期，则订单逾期日期为计划到货日期后「x」天',
      entries: [{ key: 'overdueDateDays', before: '到货日期后', after: '天', kind: 'text' }],
    },
    { question: '若您希望采购进行收货管理，请勾选', key: 'isOpenPurchaseReceive', tick: '开启采购单收货' },
    {
      question: '商品退货原因，您希望默认为',
      help: '采购开单时，默认商品退货原因为选项内容',
      key: 'purchaseReturnReason',
      dictCode: 'purchase_return_reason',
    },
  ],
})
