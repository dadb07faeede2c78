import type { Option } from '@/composables/records/fields'

export const LIST_PAGE = 'pages/employee/list/list'
export const EDIT_PAGE = '/pages/employee/edit/edit'

/** Tells the list that an employee has been saved. */
export const EMPLOYEE_SAVED = 'employeeInfoGetData'

export const infoUrl = (id: string) => `/pages/employee/info/info?id=${id}&strictMode=false`

export const SEXES: Option[] = [{ id: '男', name: '男' }, { id: '女', name: '女' }]

export const content = [
  '<p>1、默认仓库：新增商品类业务单据时，会带出默认仓库</p>',
  '<p>2、车销默认仓库：在APP拜访车销开单时，会默认带出车销仓库</p>',
].join('')
