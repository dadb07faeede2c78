export const reportCode = 'report.fin.customer.analysis.purchase.frequency'
export const reportCountCode = `${reportCode}.group`

export const BY_TAG = '10'
export const BY_AREA = '30'

export const countItemList = [
  { text: '按自定义标签', code: BY_TAG, title: '按标签', head: '自定义标签' },
  { text: '按业务员', code: '20', title: '按业务员', head: '业务员' },
  { text: '按片区', code: BY_AREA, title: '按片区', head: '片区' },
  { text: '按客户类型', code: '40', title: '按客户类型', head: '客户类型' },
  { text: '按客户等级', code: '50', title: '按客户等级', head: '客户等级' },
]

export const areaLevelOptions = [{ text: '二级', value: 2 }, { text: '三级', value: 3 }, { text: '四级', value: 4 }]

export const HELP = '<p>1、可以在PC端，资料-客户自定义标签处，设置客户自定义标签及相关条件</p><p>2、此处仅显示满足自定义标签的并设置需要预警的客户</p>'
