import { defineSection, STRICT } from '../section'

export const goods = defineSection({
  name: '商品设置',
  anchor: 'goods',
  defaults: {
    enableGoodbarcdeRepeat: false,
    enableBatchMgnt: false,
    enableMultiFlavor: false,
    delaySearchGoods: 300,
    searchGoodsResultLength: 100,
  },
  fields: [
    { question: '商品条码唯一性控制，您希望', key: 'enableGoodbarcdeRepeat', options: STRICT },
    { question: '若商品需要启用批次管理，请勾选', key: 'enableBatchMgnt', tick: '批次管理' },
    { question: '若商品需要启用多口味管理，请勾选', key: 'enableMultiFlavor', tick: '多口味管理' },
    {
      question: 'PC商品下拉选择输入搜索字符后，您希望',
      help: '此参数影响搜索商品的速度，可根据实际情况和需求进行调整',
      entries: [
        { key: 'delaySearchGoods', before: '输入后', after: '毫秒开始搜索' },
        { key: 'searchGoodsResultLength', before: '最多返回', after: '条结果' },
      ],
    },
  ],
})
