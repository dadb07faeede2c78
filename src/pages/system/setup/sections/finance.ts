import { defineSection } from '../section'

export const finance = defineSection({
  name: '财务设置',
  anchor: 'finance',
  defaults: {
    enableLedger: false,
    feeSettleMustActived: false,
    openControlZeroAmount: false,
    minZeroAmount: 0,
    maxZeroAmount: 10,
    isOpenOnlinePayment: false,
  },
  whenOff: {
    openControlZeroAmount: { minZeroAmount: '0.00', maxZeroAmount: '10.00' },
  },
  fields: [
    {
      question: '若您希望在业务系统中使用总账，请勾选',
      help: '开启总账后，可查看记账凭证及财务报表等',
      key: 'enableLedger',
      tick: '开启总账管理',
    },
    { question: '若您希望费用单[生效时]才能结算，请勾选', key: 'feeSettleMustActived', tick: '费用单只允许生效时操作结算' },
    { question: '若您希望对抹零金额的范围控制，请勾选', key: 'openControlZeroAmount', tick: '开启抹零金额控制' },
    {
      question: '抹零金额范围',
      entries: [
        { key: 'minZeroAmount', before: '最小金额', kind: 'amount' },
        { key: 'maxZeroAmount', before: '最大金额', kind: 'amount' },
      ],
      needs: ['openControlZeroAmount'],
    },
    { question: '若您希望单据支持在线付款，请勾选', key: 'isOpenOnlinePayment', tick: '开启在线收款' },
  ],
})
