import type { Choosable } from '@/composables/selector/params'

/** Told when a chain has been added or changed. */
export const CHANGED = 'chain_customer_changed'

export const LIST_PAGE = 'pages/chainCustomers/list/chainCustomersList/list'

export const infoUrl = (id: string) => `/pages/chainCustomers/info/info?id=${id}&strictMode=false`

export const storesUrl = ({ id, name }: Choosable) => `/pages/chainCustomers/list/storeList/list?id=${id}&name=${encodeURIComponent(name)}`

export const helpContentHtml = [
  '1、结算方式: 结算方式为账期，需填写账期天数，结算方式为月结，需填写对账日和打款日',
  '2、对账日: 输入范围是1~31号，若输入的是31号，但本月只有28天，系统会自动按28号（本月最后一天）提醒对账',
  '3、打款日: 输入范围是1~31号，若输入的是31号，但本月只有28天，系统会自动按28号（本月最后一天）提醒付款',
].join('<br>')

export const listContent = [
  '1、点击+可进行新增连锁客户',
  '2、可按客户编号、名称、联系人、电话进行模糊搜索',
  '3、页面依次展示：连锁客户编号、欠款金额、连锁客户名称、地址、联系人、联系电话、门店数量',
  '4、欠款金额=所有门店及自身（应收账款-市场费用-预收款）',
  '5、可单击内容，查看连锁客户详情；可左滑执行删除连锁客户操作和查看门店',
].join('<br>')

export const storeListContent = [
  '1、点击+可进行添加客户',
  '2、可按客户编号、名称、联系人、电话进行模糊搜索，搜索当前列表中客户',
  '3、页面依次展示：客户编号、客户片区（末级）、欠款金额、客户名称、地址、联系人、联系电话、标签',
  '4、欠款金额=应收账款-市场费用-预收款',
  '5、标签:',
  '报：报价单客户',
  '门：连锁客户旗下门店',
  '黄色标签：客户等级',
  '6、可单击内容，查看客户详情；可左滑执行移出客户操作',
].join('<br>')
