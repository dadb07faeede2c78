import type { Option } from '../section'
import { defineSection } from '../section'

const PROMPTED: Option[] = [{ value: true, label: '提示，允许继续操作' }, { value: false, label: '不提示' }]
const FORBIDDEN: Option[] = [{ value: true, label: '提示，禁止继续操作' }, { value: false, label: '提示，允许继续操作' }]

export const sale = defineSection({
  name: '销售设置',
  anchor: 'sale',
  defaults: {
    salingBusinessTimeType: 0,
    allowSettleSaleEffect: false,
    enableSaleExamine: false,
    isOpenPicking: false,
    isGenPickingTask: false,
    isOpenDelivery: false,
    isOpenSinglePayment: false,
    isOpenDeliverySinglePayment: false,
    salePickingMethod: '',
    allocationTaskCount: 1,
    promptSaleSaveGoodsLowBasePrice: false,
    promptSaleSaveNegGrossProfit: false,
    prohibitSaleAuditGoodsLowBasePrice: true,
    prohibitSaleAuditNegGrossProfit: true,
    prohibitSaleEffectGoodsLowBasePrice: false,
    prohibitSaleEffectNegGrossProfit: false,
    saleDays: '',
    saleTimes: '',
    isSalingSaveLockStock: false,
    saleReturnReason: '',
    clickType: 1,
  },
  whenOn: {
    isOpenDelivery: { isOpenSinglePayment: true },
  },
  whenOff: {
    enableSaleExamine: { prohibitSaleAuditGoodsLowBasePrice: true, prohibitSaleAuditNegGrossProfit: true },
    isOpenPicking: { isGenPickingTask: false },
    isOpenDelivery: { isOpenDeliverySinglePayment: false },
  },
  fields: [
    {
      question: '您希望在销售（含退货）开单时，何时自动填入单据的业务日期',
      key: 'salingBusinessTimeType',
      options: [{ value: 0, label: '保存时取业务日期' }, { value: 1, label: '生效时取业务日期' }],
    },
    { question: '若您希望销售单[生效时]才能结算，请勾选', key: 'allowSettleSaleEffect', tick: '销售只允许生效时操作结算' },
    { question: '若您希望销售单[生效前]需要审核，请勾选', key: 'enableSaleExamine', tick: '开启销售单审核' },
    { flow: true, needs: ['enableSaleExamine'] },
    {
      question: '若您希望使用拣货功能，请选择分货方式',
      key: 'salePickingMethod',
      options: [
        { value: 1, label: '一单一拣', help: '根据销售单到库房一单一拣' },
        { value: 2, label: '整散合拣', help: '将所有销售单的整货、散货汇总打印生成一张拣货单，到库房一次性拣完' },
        { value: 3, label: '整散分别汇总拣，散货再一单一拣', help: '先将所有销售单的整货、散货分别汇总打印生成两张拣货单，到库房中将所有整货、散货分别一次性拣完，最后再将散货一单一拣打包' },
        { value: 4, label: '整货汇总拣，散货一单一拣', help: '先将所有销售单的整货汇总打印生成一张拣货单，到库房将所有整货一次性拣完，最后再将散货一单一拣打包' },
        { value: 5, label: '只拣整货，汇总拣/只拣散货，汇总拣，再一单一拣', help: '将所有销售单的整货/散货汇总拣，散货再一单一拣打包' },
      ],
      needs: ['enableSaleExamine', 'isOpenPicking'],
    },
    {
      question: '分配拣货任务时，系统自动分配个数',
      entries: [{ key: 'allocationTaskCount', kind: 'count' }],
      needs: ['enableSaleExamine', 'isGenPickingTask'],
    },
    { question: '[保存时]商品价格低于底价，您希望', key: 'promptSaleSaveGoodsLowBasePrice', options: PROMPTED },
    { question: '[保存时]单据毛利为负，您希望', key: 'promptSaleSaveNegGrossProfit', options: PROMPTED },
    { question: '[审核时]商品价格低于底价，您希望', key: 'prohibitSaleAuditGoodsLowBasePrice', options: FORBIDDEN, needs: ['enableSaleExamine'] },
    { question: '[审核时]单据毛利为负，您希望', key: 'prohibitSaleAuditNegGrossProfit', options: FORBIDDEN, needs: ['enableSaleExamine'] },
    { question: '[生效时]商品价格低于底价，您希望', key: 'prohibitSaleEffectGoodsLowBasePrice', options: FORBIDDEN },
    { question: '[生效时]单据毛利为负，您希望', key: 'prohibitSaleEffectNegGrossProfit', options: FORBIDDEN },
    {
      question: '常购商品查询范围',
      help: '表示查询「天数」内销售「次数」的商品',
      entries: [{ key: 'saleDays', before: '天数' }, { key: 'saleTimes', before: '次数' }],
    },
    { question: '若您希望销售单[保存后]则锁定库存，请勾选', key: 'isSalingSaveLockStock', tick: '销售单保存则减可用库存' },
    {
      question: '商品退货原因，您希望默认为',
      help: '销售开单时，默认商品退货原因为选项内容',
      key: 'saleReturnReason',
      dictCode: 'sale_return_reason',
    },
    {
      question: 'PC端销售开单时价格选择方式',
      key: 'clickType',
      options: [{ value: 1, label: '单击' }, { value: 2, label: '双击' }],
    },
  ],
})
