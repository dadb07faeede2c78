import { defineSection } from '../section'

export const storage = defineSection({
  name: '仓储设置',
  anchor: 'storage',
  defaults: {
    enableNegStck: false,
    promptNegStck: false,
    enableWarehouseAcct: false,
    enablePrichgDispatch: false,
    negCostPriceCtrlType: 0,
    controlStckBusinessTime: false,
  },
  whenOff: {
    enableNegStck: { promptNegStck: false },
    enableWarehouseAcct: { enablePrichgDispatch: false },
  },
  fields: [
    { question: '若允许商品负库存，请勾选', key: 'enableNegStck', tick: '允许负库存' },
    {
      question: '出库时可用库存不足，您希望',
      key: 'promptNegStck',
      options: [{ value: true, label: '提示' }, { value: false, label: '不提示' }],
      needs: ['enableNegStck'],
    },
    {
      question: '若商品需要分仓库核算成本，请勾选',
      help: '不分仓核算成本，表示商品不论放在哪个仓库都是一样的成本; 分仓核算成本，表示商品存放在不同的仓库分别核算各自仓库的成本，成本可能不一样。',
      key: 'enableWarehouseAcct',
      tick: '分仓核算成本',
    },
    { question: '若商品允许变价调拨，请勾选', key: 'enablePrichgDispatch', tick: '允许变价调拨', needs: ['enableWarehouseAcct'] },
    {
      question: '若开单时取到当前库存成本单价为负，则',
      key: 'negCostPriceCtrlType',
      options: [
        { value: 0, label: '控制单据不允许生效', help: '严格控制成本异常，须调账后在单据上刷新成本再执行生效' },
        { value: 1, label: '依次取上次出库成本、最近采购价、参考采购价', help: '先取成本保障开单，月末成本重算可重新计算准确成本' },
      ],
    },
    {
      question: '若仓库全盘后不允许插入之前的单据，请勾选',
      help: '如在2021-01-13对A仓库生效一张盘点方式为全盘的盘点单，那么则不能再在A仓库出库一张业务日期为2021-01-12及以前的出/入库单。',
      key: 'controlStckBusinessTime',
      tick: '仓库全盘后不允许插入之前的单据',
    },
  ],
})
