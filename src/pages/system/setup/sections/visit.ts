import { ALLOWED, defineSection, STRICT } from '../section'

export const visit = defineSection({
  name: '拜访设置',
  anchor: 'visit',
  defaults: {
    isControlStrictSignInDistance: false,
    signInDistance: '',
    isControlStrictSignOutDistance: false,
    signOutDistance: '',
    isControlStrictSalesTrajectory: false,
    salesTrajectoryTime: '',
    isEnableViewOtherSalemanDebt: false,
    isSignMoreTimes: false,
    isSignVisitSaling: false,
    isSignCarSaling: false,
  },
  whenOff: {
    isControlStrictSignInDistance: { signInDistance: '' },
    isControlStrictSignOutDistance: { signOutDistance: '' },
    isControlStrictSalesTrajectory: { salesTrajectoryTime: '' },
  },
  fields: [
    { question: '“签到”距离客户真实距离，您希望', key: 'isControlStrictSignInDistance', options: STRICT },
    {
      question: '距离范围（米）',
      help: '填写范围为1-1000；控制签到地址距离客户地址不能超过的最大距离',
      entries: [{ key: 'signInDistance', before: '最大距离（米）' }],
      needs: ['isControlStrictSignInDistance'],
    },
    { question: '“签退”距离客户真实距离，您希望', key: 'isControlStrictSignOutDistance', options: STRICT },
    {
      question: '距离范围（米）',
      help: '填写范围为1-1000；控制签退地址距离客户地址不能超过的最大距离',
      entries: [{ key: 'signOutDistance', before: '最大距离（米）' }],
      needs: ['isControlStrictSignOutDistance'],
    },
    { question: '业务员的行动轨迹，您希望', key: 'isControlStrictSalesTrajectory', options: STRICT },
    {
      question: '监控时间',
      help: '填写范围为5-60；表示每一个间隔分钟；将读取一次经纬度',
      entries: [{ key: 'salesTrajectoryTime', before: '间隔分钟' }],
      needs: ['isControlStrictSalesTrajectory'],
    },
    {
      question: '是否允许查看其他业务员欠条信息',
      help: '若选择「允许」，表示拜访过程中，当前业务员可以查看经手人为其他业务员的欠条信息（包含：收款、往来），反之不能。',
      key: 'isEnableViewOtherSalemanDebt',
      options: ALLOWED,
    },
    { question: '是否允许同一业务员在同一天内拜访签到同一客户多次', key: 'isSignMoreTimes', options: ALLOWED },
    { question: '若您希望业务员在拜访过程中才允许访销开单，请勾选', key: 'isSignVisitSaling', tick: '签到之后才能访销开单' },
    { question: '若您希望业务员在拜访过程中才允许车销开单，请勾选', key: 'isSignCarSaling', tick: '签到之后才能车销开单' },
  ],
})
